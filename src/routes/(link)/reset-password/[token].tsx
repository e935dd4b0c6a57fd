export { ResetPasswordScreen as default } from '@/features/entry/ResetPasswordScreen';
