/*
 * Pins down which timesheet actions each mix of permission keys opens. Each case builds rights by
 * hand, runs them through the real checks and compares the names of those that pass with an
 * expected string. The rights are passed in explicitly, so the session store that the checks fall
 * back on is never read. Two further tests cover team membership and the reason why a mark is
 * locked.
 */
import {
  canApprove,
  canCreateFor,
  canEditRecord,
  canLockPeriod,
  canManage,
  canManageTeam,
  canQuickMarkFor,
  recordLockReason,
  type TimesheetRights,
} from './timesheetRights';

/**
 * Keys come without their `timesheet.` prefix. The numeric 15 and 7 meet the strings '15' and '7'
 * in `offered`, so the cases also need ids to match across types.
 */
const rightsOf = (keys: string[], more: Partial<TimesheetRights> = {}): TimesheetRights => ({
  userId: 15,
  permissions: keys.map((key) => `timesheet.${key}`),
  memberObjectIds: [7],
  isConvener: false,
  isSuperuser: false,
  ...more,
});

/**
 * Joins the granted names in the order of `answers`; the expected strings must keep that order.
 */
function offered(rights: TimesheetRights) {
  const own = { kind: 'user', id: '15' } as const;
  // A worker isn't the user, even with the same id.
  const worker = { kind: 'worker', id: '15' } as const;
  const answers = {
    quickOwn: canQuickMarkFor(own, rights),
    quickOther: canQuickMarkFor(worker, rights),
    createOwn: canCreateFor(own, rights),
    createOther: canCreateFor(worker, rights),
    openOwn: canEditRecord({ user_id: '15' }, rights),
    openTeam: canEditRecord({ object_id: '7' }, rights),
    openOther: canEditRecord({ object_id: '8' }, rights),
    approve: canApprove(rights),
    delete: canManage(rights),
    lock: canLockPeriod(rights),
  };
  return Object.entries(answers)
    .flatMap(([name, yes]) => (yes ? [name] : []))
    .join(' ');
}

const ALL_MARKS = 'quickOwn quickOther createOwn createOther openOwn openTeam openOther';

// Creating and opening one's own mark needs no key, while `quickOwn` needs `edit_own` or `manage`.
// The last case has no user id, and the marks without a `user_id` must not count as its own.
test.each<[string, TimesheetRights, string]>([
  ['the convener', rightsOf([], { isConvener: true }), `${ALL_MARKS} approve delete lock`],
  ['a superuser', rightsOf([], { isSuperuser: true, memberObjectIds: [] }), `${ALL_MARKS} approve delete lock`],
  ['a timekeeper', rightsOf(['manage']), `${ALL_MARKS} delete`],
  ['a foreman', rightsOf(['manage_team', 'edit_own']), 'quickOwn createOwn createOther openOwn openTeam'],
  ['an accountant', rightsOf(['approve', 'period_lock']), 'createOwn openOwn approve lock'],
  ['who only approves', rightsOf(['approve']), 'createOwn openOwn approve'],
  ['who only closes months', rightsOf(['period_lock']), 'createOwn openOwn lock'],
  ['a user without keys', rightsOf([]), 'createOwn openOwn'],
  ['a session without a user', rightsOf(['edit_own'], { userId: undefined }), ''],
])('what is offered to %s', (_, rights, expected) => {
  expect(offered(rights)).toBe(expected);
});

test('a team is that of an object of the user, whoever the user is', () => {
  // A superuser passes the permission check, so only membership of object 7 is left to decide.
  const superuser = rightsOf([], { isSuperuser: true });
  expect(['7', '8', '', null].map((id) => canManageTeam(id, superuser))).toEqual([true, false, false, false]);
});

test('a closed month outweighs an approval', () => {
  const approved = { approval_status: 'approved' };
  const marks = [{ ...approved, is_locked: true }, approved, { approval_status: 'pending' }, undefined];
  expect(marks.map(recordLockReason)).toEqual(['locked', 'approved', undefined, undefined]);
});
