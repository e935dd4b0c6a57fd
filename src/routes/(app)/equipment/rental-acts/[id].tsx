export { RentalActScreen as default } from '@/features/equipment/rentals/cards/RentalActScreen';
