export { PurchaseOrderScreen as default } from '@/features/materials/purchases/PurchaseOrderScreen';
