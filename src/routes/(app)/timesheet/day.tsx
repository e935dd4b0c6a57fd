export { TimesheetDayRedirect as default } from '@/features/people/timesheet/day/TimesheetDayRedirect';
