export { MoneyScreen as default } from '@/features/money/hub/MoneyScreen';
