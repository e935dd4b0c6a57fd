export { CreateScreen as default } from '@/features/shell/home/CreateScreen';
