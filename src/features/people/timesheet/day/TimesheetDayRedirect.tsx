/*
 * Sends whoever opens this route on to /timesheet.
 */
import { Redirect } from 'expo-router';
import { toHref } from '@/core/screen/addresses';

export const TimesheetDayRedirect = () => <Redirect href={toHref('/timesheet')} />;
