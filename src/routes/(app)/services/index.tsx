export { ServicesScreen as default } from '@/features/money/soldServices/ServicesScreen';
