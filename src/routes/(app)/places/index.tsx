export { PlacesScreen as default } from '@/features/stock/PlacesScreen';
