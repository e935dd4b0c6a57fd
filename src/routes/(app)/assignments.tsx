export { AssignmentsScreen as default } from '@/features/work/assignments/AssignmentsScreen';
