export { RecoveryScreen as default } from '@/features/entry/RecoveryScreen';
