export { EquipmentCardScreen as default } from '@/features/equipment/card/EquipmentCardScreen';
