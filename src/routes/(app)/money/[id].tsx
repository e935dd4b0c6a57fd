export { MoneyOperationScreen as default } from '@/features/money/operation/MoneyOperationScreen';
