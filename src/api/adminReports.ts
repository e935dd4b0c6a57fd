/*
 * Requests the Excel reports on tasks and on one user's account for a period and returns the reply
 * as a blob.
 */
import { api } from '@/core/http';
import { asRecord } from '@/core/reply';
import type { Id, IsoDate } from './types';

interface Period {
  from_date: IsoDate;
  to_date: IsoDate;
}

/**
 * The file is wanted now, so the request stays out of the queue, and it may take up to two
 * minutes.
 */
const downloadExcel = (report: 'tasks' | 'accounts', body: Period) =>
  api
    .post<Blob>(`analytic/${report}/excel/download`, body, { responseType: 'blob', timeout: 120_000, queue: false })
    .then(asRecord);

export const downloadTasksExcel = (period: Period) => downloadExcel('tasks', period);

export const downloadAccountExcel = (period: Period & { user_id: Id }) => downloadExcel('accounts', period);
