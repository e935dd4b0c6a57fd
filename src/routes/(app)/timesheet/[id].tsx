export { WorkerTimesheetScreen as default } from '@/features/people/timesheet/worker/WorkerTimesheetScreen';
