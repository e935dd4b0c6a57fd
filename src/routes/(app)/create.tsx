export { CreateScreen as default } from '@/features/shell/CreateScreen';
