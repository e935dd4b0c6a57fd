export { SettlementScreen as default } from '@/features/money/settlement/SettlementScreen';
