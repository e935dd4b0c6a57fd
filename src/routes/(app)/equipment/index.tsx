export { EquipmentScreen as default } from '@/features/equipment/hub/EquipmentScreen';
