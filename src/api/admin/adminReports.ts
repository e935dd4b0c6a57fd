/*
 * Downloads the Excel reports on tasks and on one user's account for a period, allowing the server
 * two minutes to answer.
 */
import { download } from '@/api/common/download';
import type { Id, IsoDate } from '@/api/common/types';

interface Period {
  from_date: IsoDate;
  to_date: IsoDate;
}

const downloadExcel = (report: 'tasks' | 'accounts', body: Period) =>
  download(`analytic/${report}/excel/download`, { body, timeout: 120_000 });

export const downloadTasksExcel = (period: Period) => downloadExcel('tasks', period);

/**
 * `user_id` travels in the body beside the dates, though `downloadExcel` asks only for a `Period`.
 */
export const downloadAccountExcel = (period: Period & { user_id: Id }) => downloadExcel('accounts', period);
