export { WorkerReportDetailScreen as default } from '@/features/people/reports/WorkerReportDetailScreen';
