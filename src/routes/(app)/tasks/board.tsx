export { TasksBoardScreen as default } from '@/features/work/tasks/board/TasksBoardScreen';
