export { InventoryScreen as default } from '@/features/stock/InventoryScreen';
