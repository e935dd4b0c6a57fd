export { PlacesScreen as default } from '@/features/stock/places/PlacesScreen';
