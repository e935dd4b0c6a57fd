/*
 * Manages an organization's staff, roles, departments, directions and employees through the
 * server's API. Reads unwrap the reply into a list, and writes resolve to nothing, so a caller has
 * to read again to see the new state. A write with a `waits` label may be kept until there is a
 * connection, the label naming the record; one without it succeeds or fails at once. Blocking goes
 * through `toggle`, which picks the `block` or `unblock` address.
 */
import { toggle } from '@/api/common/toggle';
import type { Id } from '@/api/common/types';
import { api } from '@/core/server/http';
import { remembered } from '@/core/server/lastLists';
import { path } from '@/core/server/path';
import { asList, asNothing } from '@/core/server/reply';

// What the server wants in the body when it blocks a department or a direction.
const PATCH_FORM = { _method: 'patch' };

/** A staff user of the organization. */
export interface OrgUser {
  id: Id;
  username?: string | null;
  name?: string | null;
  surname?: string | null;
  patronymic?: string | null;
  phone_number?: string | null;
  email?: string | null;
  role_id?: Id | null;
  role_title?: string | null;
  is_blocked?: boolean;
}

interface AdminUserBody {
  name: string;
  surname: string;
  patronymic: string | null;
  phone_number: string;
  email: string;
  role_id: Id | null;
}

/**
 * Login and password are given only at creation; `AdminUserBody`, which later changes use, has
 * neither.
 */
interface NewAdminUser extends AdminUserBody {
  username: string;
  password: string;
  organization_id: Id;
}

/**
 * An empty search becomes undefined and drops out of the query, so `''` asks for everybody instead
 * of for users matching an empty text.
 */
export const getOrgUsers = remembered((org: Id, search?: string) =>
  api.get(path`users/organization/${org}`, { params: { search: search || undefined } }).then(asList<OrgUser>),
);

/** The newest state of one of them: the server gives it only in lists. */
export const getOrgUser = async ({ id, username }: OrgUser, org: Id) =>
  (await getOrgUsers(org, username ?? '')).find((user) => user.id === id);

/**
 * Unlike a person's own sign-up, the account is created as verified. It does not wait for a
 * connection, so a refusal such as a taken login reaches the form that sent it.
 */
export const createAdminUser = (user: NewAdminUser) =>
  api.post('users/signup', { ...user, is_client: true, is_verified: true }).then(asNothing);

export const updateAdminUser = (id: Id, changes: AdminUserBody) =>
  api.patch(path`users/${id}`, changes, { waits: 'Пользователь' }).then(asNothing);

export const blockAdminUser = (id: Id, block: boolean) => toggle(path`users/${id}`, 'block', block, 'Пользователь');

/** An entry of the server's catalogue of rights. */
export interface Permission {
  /**
   * This is what `permissions` of a role holds; `label` is only the text for it.
   */
  key: string;
  label: string;
}

export interface Role {
  id: Id;
  title: string;
  /** Null marks a role of the system. */
  organization_id?: Id | null;
  /** Keys of the rights that the role grants. */
  permissions?: string[] | null;
  is_blocked?: boolean;
}

/**
 * The list is wrapped in an object here, unlike the other replies. A null reply or one without the
 * list gives an empty list.
 */
export const getPermissions = () =>
  api.get<{ permissions?: Permission[] } | null>('permissions/').then(({ data }) => data?.permissions ?? []);

export const getRoles = remembered(() => api.get('roles/').then(asList<Role>));

export const createRole = (role: { title: string; organization_id: Id; permissions: string[] }) =>
  api.post('roles/', role, { waits: 'Роль' }).then(asNothing);

/**
 * Sends only what was passed, title first. With `{ title, permissions }` the rights go out after
 * the title has been accepted; if the title fails, the await throws and the rights stay as they
 * were. The title is compared with undefined, so an empty string is still sent.
 */
export async function updateRole(id: Id, { title, permissions }: { title?: string; permissions?: string[] }) {
  // A title that waits for a connection would be reported as kept while the rights after it were never sent.
  if (title !== undefined) await api.patch(path`roles/${id}`, { title }, { waits: permissions ? undefined : 'Роль' });
  // An empty array is truthy, so `[]` does send a request, one that takes every right away; leave
  // `permissions` out to keep them. Nothing follows this request, so it may wait for a connection.
  if (permissions) await api.patch(path`roles/${id}/permissions`, { permissions }, { waits: 'Роль' });
}

export const blockRole = (id: Id, block: boolean) => toggle(path`roles/${id}`, 'block', block, 'Роль');

export interface Department {
  id: Id;
  title: string;
  text?: string | null;
  director_id?: Id | null;
  is_blocked?: boolean;
}

export const getDepartaments = remembered(() => api.get('departaments/').then(asList<Department>));

export const createDepartament = (department: { title: string; text: string; director_id: Id }) =>
  api.post('departaments/', department, { waits: 'Отдел' }).then(asNothing);

/**
 * The form goes along in both directions: `blockDepartament('d', false)` sends
 * `{"_method":"patch"}` to `departaments/d/unblock`. Roles, users and employees are switched
 * without a body.
 */
export const blockDepartament = (id: Id, block: boolean) =>
  toggle(path`departaments/${id}`, 'block', block, 'Отдел', PATCH_FORM);

export interface Direction {
  id: Id;
  title: string;
  is_blocked?: boolean;
}

export const getDirections = () => api.get('directions/').then(asList<Direction>);

export const createDirection = (title: string) =>
  api.post('directions/', { title }, { waits: 'Направление' }).then(asNothing);

export const updateDirection = (id: Id, title: string) =>
  api.patch(path`directions/${id}`, { title }, { waits: 'Направление' }).then(asNothing);

export const blockDirection = (id: Id, block: boolean) =>
  toggle(path`directions/${id}`, 'block', block, 'Направление', PATCH_FORM);

/** A user's membership in a department. */
export interface Employee {
  /**
   * Identifies the membership, not the person, who is `user_id`. `blockEmployee` expects this one.
   */
  id: Id;
  user_id?: Id;
  user_surname?: string | null;
  user_name?: string | null;
  user_patronymic?: string | null;
  user_phone_number?: string | null;
  departament_title?: string | null;
  is_blocked?: boolean;
}

/**
 * The parameters go into the query as they are; without them the list is not filtered.
 */
export const getEmployees = (params: Record<string, string> = {}) =>
  api.get('employees/', { params }).then(asList<Employee>);

export const createEmployee = (employee: { user_id: Id; departament_id: Id }) =>
  api.post('employees/', employee, { waits: 'Сотрудник' }).then(asNothing);

/**
 * Acts on the membership alone, at an address of its own; `blockAdminUser` is what blocks the
 * account.
 */
export const blockEmployee = (id: Id, block: boolean) => toggle(path`employees/${id}`, 'block', block, 'Сотрудник');
