export { KsCardScreen as default } from '@/features/docs/ks/KsCardScreen';
