export { MainScreen as default } from '@/features/shell/home/MainScreen';
