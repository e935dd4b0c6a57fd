export { RecoverUsernameScreen as default } from '@/features/entry/RecoverUsernameScreen';
