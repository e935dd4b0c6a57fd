import type { Id } from '@/api/common/types';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asRecord } from '@/core/server/reply';

/** How long the organization's people may change what they entered, in days back. */
export interface RecordControl {
  /** 0: only today's own timesheet marks. */
  timesheet_edit_window_days: number;
  /** 0: material movements can be reversed however old they are. */
  movement_reverse_window_days: number;
}

const address = (org: Id) => path`organizations/${org}/record-control`;

export const getRecordControl = (org: Id) => api.get<RecordControl>(address(org)).then(asRecord);

export const updateRecordControl = (org: Id, control: RecordControl) =>
  api.patch<RecordControl>(address(org), control, { waits: 'Контроль записей' }).then(asRecord);
