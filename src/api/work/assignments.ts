import type { Id, IsoDate, Roubles } from '@/api/common/types';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asCreated, asList, asNothing } from '@/core/server/reply';

export const ASSIGNMENT_STATUS_LABELS = { ASSIGNED: 'Поручено', DONE: 'Выполнено' } as const;

export type AssignmentStatus = keyof typeof ASSIGNMENT_STATUS_LABELS;

export interface WorkAssignmentBody {
  organization_id: Id;
  title: string;
  description?: string | null;
  /** Whole roubles. */
  amount: Roubles;
  object_id?: Id | null;
  /** The doer is an off-staff worker or a staff user, never both. */
  worker_id?: Id | null;
  user_id?: Id | null;
  work_date?: IsoDate | null;
}

/** A one-off piece of paid work, given to one person. */
export interface WorkAssignment extends WorkAssignmentBody {
  id: Id;
  object_title?: string | null;
  person_name?: string | null;
  /** Missing counts as assigned. */
  status?: AssignmentStatus;
}

export const getAssignments = (organization_id: Id) =>
  api.get('work_assignments/', { params: { organization_id } }).then(asList<WorkAssignment>);

export const createAssignment = (assignment: WorkAssignmentBody) =>
  api.post<WorkAssignment>('work_assignments/', assignment, { waits: 'Поручение' }).then(asCreated);

export const markAssignmentDone = (id: Id) =>
  api.patch(path`work_assignments/${id}`, { status: 'DONE' }).then(asNothing);
