export { EstimatesScreen as default } from '@/features/docs/estimates/EstimatesScreen';
