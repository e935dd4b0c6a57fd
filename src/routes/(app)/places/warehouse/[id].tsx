export { WarehouseHubScreen as default } from '@/features/stock/WarehouseHubScreen';
