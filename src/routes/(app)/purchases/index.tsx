export { PurchasesScreen as default } from '@/features/materials/purchases/PurchasesScreen';
