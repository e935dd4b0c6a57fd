export { InstallScreen as default } from '@/features/shell/install/InstallScreen';
