import { api } from '@/core/http';
import { path } from '@/core/path';
import { asRecord } from '@/core/reply';
import type { Id } from './types';

/** How long the organization's people may change what they entered, in days back. */
export interface RecordControl {
  /** 0: only today's own timesheet marks. */
  timesheet_edit_window_days: number;
  /** 0: material movements can be reversed however old they are. */
  movement_reverse_window_days: number;
}

export const getRecordControl = (org: Id) =>
  api.get<RecordControl>(path`organizations/${org}/record-control`).then(asRecord);

export const updateRecordControl = (org: Id, control: RecordControl) =>
  api.patch<RecordControl>(path`organizations/${org}/record-control`, control).then(asRecord);
