export { InventoryCardScreen as default } from '@/features/stock/InventoryCardScreen';
