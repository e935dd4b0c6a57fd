export { PeopleScreen as default } from '@/features/people/registry/PeopleScreen';
