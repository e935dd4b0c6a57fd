export { WarehouseHubScreen as default } from '@/features/stock/places/WarehouseHubScreen';
