export { ObjectMaterialsScreen as default } from '@/features/work/objects/consumption/ObjectMaterialsScreen';
