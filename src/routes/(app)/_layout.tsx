export { SignedInLayout as default } from '@/features/root/SignedInLayout';
