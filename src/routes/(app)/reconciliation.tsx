export { ReconciliationScreen as default } from '@/features/money/reconciliation/ReconciliationScreen';
