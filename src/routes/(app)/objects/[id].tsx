export { ObjectHubScreen as default } from '@/features/work/objects/card/ObjectHubScreen';
