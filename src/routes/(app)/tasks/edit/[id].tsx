export { TaskEditScreen as default } from '@/features/work/tasks/form/TaskEditScreen';
