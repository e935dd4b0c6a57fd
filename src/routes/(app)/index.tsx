export { MainScreen as default } from '@/features/shell/MainScreen';
