export { MoneyScreen as default } from '@/features/money/ledger/MoneyScreen';
