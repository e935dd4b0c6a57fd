export { LoginScreen as default } from '@/features/entry/signIn/LoginScreen';
