import { getOrgUsers } from '@/api/admin/admin';
import type { Id } from '@/api/common/types';
import { getAllTimesheetWorkers, getWorkDays } from '@/api/people/timesheet';
import { getWorkObjects } from '@/api/work/workObjects';
import { useLoad } from '@/core/screen/useLoad';
import { isoDate } from '@/core/text/text';
import { buildNames, buildReportRange, buildTimesheetRows } from './timesheetReport';

/** The report stands without staff names and without objects; not without the workers. */
async function readReferences(org: Id) {
  const [workers, users, objects] = await Promise.all([
    getAllTimesheetWorkers(org),
    getOrgUsers(org).catch(() => []),
    getWorkObjects(org).catch(() => []),
  ]);
  return { names: buildNames(workers, users), objects };
}

/** Reads and counts a typed period. It stands apart from the screen, so that a search doesn't count the marks again. */
export function useReport(dateFrom: string, dateTo: string, objectId?: Id) {
  const startDate = isoDate(dateFrom);
  const endDate = isoDate(dateTo);
  const references = useLoad([], readReferences, 'Не удалось загрузить справочники');
  const marks = useLoad(
    [startDate, endDate, objectId],
    (org) => getWorkDays(org, { objectId, startDate, endDate }),
    'Не удалось загрузить табель',
  );
  const range = buildReportRange(dateFrom, dateTo);
  const dayKeys = range?.days.map(({ key }) => key) ?? [];
  const rows = buildTimesheetRows(marks.data ?? [], references.data?.names ?? new Map(), dayKeys, objectId);
  return { startDate, endDate, references, marks, range, rows };
}
