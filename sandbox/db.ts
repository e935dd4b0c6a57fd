import { makeMaterials, makeWarehouses } from './demo/materials';
import { makeObjects } from './demo/objects';
import { makeCounterparties, makeWorkers } from './demo/people';
import { ORG, settings } from './settings';

/** A stored record: the client's own types say what each area's records hold. */
export interface Row {
  id: string;
  [field: string]: unknown;
}

export interface User extends Row {
  username: string;
  password: string;
  phone_number: string;
  role_id: string | null;
  is_blocked: boolean;
}

/** All that the sandbox knows. It lives in memory and is the same at every start. */
export function createDb() {
  const roles: Row[] = [
    { id: 'role-1', title: 'Руководитель', organization_id: null, permissions: [], is_blocked: false },
    { id: 'role-2', title: 'Прораб', organization_id: ORG, permissions: ['timesheet.mark'], is_blocked: false },
  ];
  const users: User[] = settings.accounts.map(({ role, ...account }, index) => ({
    ...account,
    id: `user-${index + 1}`,
    role_id: roles.find(({ title }) => title === role)?.id ?? null,
    organization_id: ORG,
    is_superuser: false,
    is_blocked: false,
  }));
  const directions: Row[] = ['Общестроительные работы', 'Отделка', 'Инженерные сети'].map((title, index) => ({
    id: `direction-${index + 1}`,
    title,
    is_blocked: false,
  }));
  return {
    roles,
    users,
    directions,
    objects: makeObjects(),
    workers: makeWorkers(),
    counterparties: makeCounterparties(),
    materials: makeMaterials(),
    warehouses: makeWarehouses(),
  };
}

export type Db = ReturnType<typeof createDb>;
