export { TasksScreen as default } from '@/features/work/tasks/list/TasksScreen';
