export { InstallScreen as default } from '@/features/shell/InstallScreen';
