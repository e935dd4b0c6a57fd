export { TimesheetReportScreen as default } from '@/features/people/timesheet/report/TimesheetReportScreen';
