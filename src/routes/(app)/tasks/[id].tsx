export { TaskDetailScreen as default } from '@/features/work/tasks/card/TaskDetailScreen';
