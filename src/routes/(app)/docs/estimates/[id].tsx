export { EstimateCardScreen as default } from '@/features/docs/estimates/EstimateCardScreen';
