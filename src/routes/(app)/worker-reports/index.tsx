export { WorkerReportsScreen as default } from '@/features/people/reports/WorkerReportsScreen';
