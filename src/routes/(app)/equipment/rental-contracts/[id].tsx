export { RentalContractScreen as default } from '@/features/equipment/rentals/cards/RentalContractScreen';
