export { TransfersScreen as default } from '@/features/money/transfers/TransfersScreen';
