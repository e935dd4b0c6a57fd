export { PlansScreen as default } from '@/features/docs/plans/PlansScreen';
