export { MaterialMovementScreen as default } from '@/features/stock/movement/MaterialMovementScreen';
