export { PlanDetailScreen as default } from '@/features/docs/plans/PlanDetailScreen';
