export { TimesheetScreen as default } from '@/features/people/timesheet/day/TimesheetScreen';
