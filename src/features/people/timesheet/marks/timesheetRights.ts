import type { Id } from '@/api/common/types';
import type { WorkDay } from '@/api/people/timesheet';
import { type SessionState, useSessionStore } from '@/core/session/sessionStore';
import { type AnyId, isSameId } from '@/core/text/ids';

export const TIMESHEET_PERMS = {
  EDIT_OWN: 'timesheet.edit_own',
  MANAGE: 'timesheet.manage',
  MANAGE_TEAM: 'timesheet.manage_team',
  APPROVE: 'timesheet.approve',
  PERIOD_LOCK: 'timesheet.period_lock',
} as const;

/** The role's title isn't among them: in the timesheet an administrator has only what the role's keys grant. */
export type TimesheetRights = Pick<
  SessionState,
  'userId' | 'permissions' | 'memberObjectIds' | 'isConvener' | 'isSuperuser'
>;

/** A staff user or an off-staff worker. */
export interface TimesheetPerson {
  kind: 'user' | 'worker';
  id: Id;
}

type Mark = Pick<WorkDay, 'is_locked' | 'approval_status'> & { user_id?: AnyId; object_id?: AnyId };

const isOwn = ({ kind, id }: TimesheetPerson, rights: TimesheetRights) =>
  kind === 'user' && isSameId(id, rights.userId);

/** The rights of this moment. What is drawn takes them from `useSessionStore()`, so that it follows their changes. */
export const sessionRights = (): TimesheetRights => useSessionStore.getState();

export const isPowerful = (rights: TimesheetRights) => rights.isSuperuser || rights.isConvener;

export const hasPerm = (rights: TimesheetRights, key: string) => isPowerful(rights) || rights.permissions.includes(key);

export const canManage = (rights = sessionRights()) => hasPerm(rights, TIMESHEET_PERMS.MANAGE);

export const canApprove = (rights = sessionRights()) => hasPerm(rights, TIMESHEET_PERMS.APPROVE);

export const canLockPeriod = (rights = sessionRights()) => hasPerm(rights, TIMESHEET_PERMS.PERIOD_LOCK);

export const canManageTeam = (objectId: AnyId, rights = sessionRights()) =>
  hasPerm(rights, TIMESHEET_PERMS.MANAGE_TEAM) && rights.memberObjectIds.some((id) => isSameId(objectId, id));

export const canEditRecord = (mark: Mark | undefined, rights = sessionRights()) =>
  !mark || canManage(rights) || canManageTeam(mark.object_id, rights) || isSameId(mark.user_id, rights.userId);

/** Why a mark can only be corrected with a reason. */
export function recordLockReason(mark: Mark | undefined): 'locked' | 'approved' | undefined {
  if (mark?.is_locked) return 'locked';
  return mark?.approval_status === 'approved' ? 'approved' : undefined;
}

/** A foreman may mark anybody: the object is only picked in the editor. */
export const canCreateFor = (person: TimesheetPerson, rights = sessionRights()) =>
  isOwn(person, rights) || canManage(rights) || hasPerm(rights, TIMESHEET_PERMS.MANAGE_TEAM);

export const canQuickMarkFor = (person: TimesheetPerson, rights = sessionRights()) =>
  canManage(rights) || (isOwn(person, rights) && hasPerm(rights, TIMESHEET_PERMS.EDIT_OWN));
