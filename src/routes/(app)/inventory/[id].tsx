export { InventoryCardScreen as default } from '@/features/stock/inventory/InventoryCardScreen';
