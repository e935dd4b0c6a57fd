import { api } from '@/core/server/http';
import { isRefusal } from '@/core/server/transport';
import { isSameId } from '@/core/text/ids';
import type { Kopecks } from '@/core/text/numbers';
import { useSessionStore } from './sessionStore';

export interface CurrentUser {
  id: string | number;
  organization_id?: string | string[] | null;
  surname?: string | null;
  name?: string | null;
  patronymic?: string | null;
  username?: string | null;
  photo_url?: string | null;
  role_title?: string | null;
  is_convener?: boolean | null;
  is_superuser?: boolean | null;
  /** The personal account, in kopecks. */
  account_balance?: Kopecks | null;
}

export interface MyPermissions {
  permissions: string[];
  is_superuser: boolean;
  is_convener: boolean;
  member_object_ids: (string | number)[];
}

export const getMe = () => api.get<CurrentUser>('users/me').then(({ data }) => data);

export const getMyPermissions = (): Promise<MyPermissions> =>
  api.get<Partial<MyPermissions> | null>('users/me/permissions').then(({ data }) => ({
    permissions: data?.permissions ?? [],
    is_superuser: data?.is_superuser ?? false,
    is_convener: data?.is_convener ?? false,
    member_object_ids: data?.member_object_ids ?? [],
  }));

/** The server gives a user's organization as one id or as a list of them. */
export function normalizeOrgId(value: unknown): string | undefined {
  const id: unknown = Array.isArray(value) ? value[0] : value;
  return typeof id === 'string' && id ? id : undefined;
}

/** Said where there is nothing to read for a user without an organization. */
export const NO_ORGANIZATION = 'Вы пока не состоите в организации';

interface AdminMarks {
  is_convener?: boolean | null;
  isConvener?: boolean;
  is_superuser?: boolean | null;
  isSuperuser?: boolean;
  role_title?: string | null;
  roleTitle?: string;
}

/** The organization's owner, superusers and administrators; takes a server record or the session. */
export const isAdminLike = (user?: AdminMarks | null): boolean =>
  Boolean(user?.is_convener ?? user?.isConvener) ||
  Boolean(user?.is_superuser ?? user?.isSuperuser) ||
  (user?.role_title ?? user?.roleTitle) === 'Администратор';

let started = 0;
/** The newest load that has ended; older ones come too late. */
let settled = 0;

/**
 * Fills the session from the server; answers no, and leaves it as it was, when that can't be done. When only the rights
 * get lost on the way, the user keeps those that were read before.
 */
export async function loadSession(): Promise<boolean> {
  started += 1;
  const mine = started;
  const [me, rights] = await Promise.all([
    getMe().catch(() => undefined),
    getMyPermissions().catch((failure): Partial<MyPermissions> | undefined => (isRefusal(failure) ? {} : undefined)),
  ]);
  if (!me?.id || mine <= settled) return false;
  settled = mine;
  const held = useSessionStore.getState();
  const before = isSameId(held.userId, me.id) ? held : useSessionStore.getInitialState();
  useSessionStore.setState({
    userId: me.id,
    organizationId: normalizeOrgId(me.organization_id),
    fullName: [me.surname, me.name, me.patronymic].filter(Boolean).join(' ') || me.username || undefined,
    photoUrl: me.photo_url ?? undefined,
    roleTitle: me.role_title ?? undefined,
    isConvener: Boolean(me.is_convener),
    isSuperuser: Boolean(me.is_superuser),
    permissions: rights?.permissions ?? before.permissions,
    memberObjectIds: rights?.member_object_ids ?? before.memberObjectIds,
    hasRights: rights !== undefined || before.hasRights,
  });
  return true;
}

export function resetSession() {
  settled = started;
  useSessionStore.getState().reset();
}
