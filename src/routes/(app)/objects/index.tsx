export { ObjectsScreen as default } from '@/features/work/objects/list/ObjectsScreen';
