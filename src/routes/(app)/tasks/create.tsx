export { TaskCreateScreen as default } from '@/features/work/tasks/form/TaskCreateScreen';
