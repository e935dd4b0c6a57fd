export { MaterialsScreen as default } from '@/features/materials/hub/MaterialsScreen';
