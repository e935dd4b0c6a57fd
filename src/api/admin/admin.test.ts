/*
 * Checks the administration calls in two ways. The table compares the exact requests that a call
 * sends, written as method, path and body; the other tests let a sandbox server act on them and
 * read the result back. Several tests switch users halfway, because what is refused depends on who
 * is signed in at that moment.
 */
import { freshApp, OWNER, refusal, requestsOf, WORKER } from '@tests/sandbox';
import { useAuthStore } from '@/core/session/auth';
import {
  blockAdminUser,
  blockDepartament,
  blockRole,
  createAdminUser,
  getEmployees,
  getOrgUsers,
  getPermissions,
  getRoles,
  updateAdminUser,
  updateRole,
} from './admin';
import { appealAction, getAppeals } from './clients';
import { createEvent, eventAction, getEvents } from './news';

const newcomer = {
  name: 'Лев',
  surname: 'Орехов',
  patronymic: null,
  phone_number: '+79995550000',
  email: 'orehov@example.test',
  role_id: 'role-5',
  username: 'orehov',
  password: 'sklad2026',
  organization_id: 'org-1',
};
const signIn = (username: string, password: string) => useAuthStore.getState().signIn(username, password);

// An empty search leaves no `search` in the address. An empty list of rights, unlike a missing
// one, still sends a second request.
test.each<[string, () => Promise<unknown>, string[]]>([
  ['a search for nothing is none', () => getOrgUsers('o', ''), ['GET users/organization/o']],
  ['a role is blocked without a body', () => blockRole('r', true), ['PATCH roles/r/block']],
  [
    'a department is blocked by a form',
    () => blockDepartament('d', false),
    ['PATCH departaments/d/unblock {"_method":"patch"}'],
  ],
  ['a title alone', () => updateRole('role-2', { title: 'Мастер' }), ['PATCH roles/role-2 {"title":"Мастер"}']],
  [
    'a title, and no rights left',
    () => updateRole('role-2', { title: 'Мастер', permissions: [] }),
    ['PATCH roles/role-2 {"title":"Мастер"}', 'PATCH roles/role-2/permissions {"permissions":[]}'],
  ],
])('%s', async (_, send, requests) => expect(await requestsOf(send)).toEqual(requests));

test('a role whose title could not be sent keeps its rights, and nothing waits', async () => {
  const server = await freshApp(OWNER);
  // The connection breaks on the PATCH, so the title never gets through.
  server.fail('PATCH', { drop: true });
  // The error must not be the one that stands for a queued request, since that would report the
  // title as kept for later.
  await expect(updateRole('role-2', { title: 'Мастер', permissions: [] })).rejects.not.toHaveProperty(
    'name',
    'QueuedOfflineError',
  );
  // One call means that the request with the rights was not tried after the title failed.
  expect(server.calls).toHaveLength(1);
});

test('a new user signs in with the rights of the role, until an administrator blocks the account', async () => {
  const server = await freshApp(OWNER);
  await createAdminUser(newcomer);
  expect(await refusal(createAdminUser(newcomer))).toBe('Этот логин уже занят');
  // The search is in lower case while the surname is stored as `Орехов`, so the match must ignore
  // case.
  const [user] = await getOrgUsers('org-1', 'орехов');
  expect(user).toMatchObject({ username: 'orehov', role_title: 'Кладовщик' });
  expect(user).not.toHaveProperty('password');
  await updateAdminUser(user?.id ?? '', { ...newcomer, surname: 'Орлов' });
  expect(await refusal(blockAdminUser('user-1', true))).toBe('Нельзя заблокировать собственную учётную запись');

  // This replaces the owner's session. The refusal below is therefore that of `role-5`, and the
  // owner has to sign in again before the account can be blocked.
  expect(await signIn('orehov', 'sklad2026')).toBe(true);
  expect(await refusal(updateRole('role-5', { title: 'Директор' }))).toBe('Недостаточно прав');
  await signIn(...OWNER);
  await blockAdminUser(user?.id ?? '', true);
  // A failed sign-in resolves to false instead of throwing; its reason is left in the store.
  expect(await signIn('orehov', 'sklad2026')).toBe(false);
  expect(useAuthStore.getState().error).toBe('Учётная запись заблокирована');
  expect(server.db.users.find(({ username }) => username === 'orehov')?.surname).toBe('Орлов');
});

test('roles name keys of the catalogue, and employees their people and departments', async () => {
  await freshApp(OWNER);
  const keys = (await getPermissions()).map(({ key }) => key);
  const granted = (await getRoles()).flatMap(({ permissions }) => permissions ?? []);
  // `arrayContaining` accepts anything when given an empty list, so without this line the next
  // check could pass with no rights at all.
  expect(granted.length).toBeGreaterThan(0);
  expect(keys).toEqual(expect.arrayContaining(granted));
  expect(await getEmployees()).toContainEqual(
    expect.objectContaining({ user_surname: 'Кравцов', departament_title: 'Строительный участок' }),
  );
});

test('a request goes through its stages, but not by the hand of everybody', async () => {
  await freshApp(OWNER);
  await appealAction('appeal-1', 'work');
  await appealAction('appeal-1', 'close');
  // Stage and status are separate: closing leaves the stage where `work` had put it.
  expect(await getAppeals()).toContainEqual(
    expect.objectContaining({ id: 'appeal-1', stage: 'at_working', status: 'closed' }),
  );
  await signIn(...WORKER);
  expect(await refusal(appealAction('appeal-1', 'finish'))).toBe('Недостаточно прав');
});

test('a news item carries its texts in the address and the picture itself in the form', async () => {
  const server = await freshApp(OWNER);
  // The picture has neither a name nor a type, so the form must fall back to `image.jpg` and
  // `image/jpeg`.
  await createEvent({ title: 'Сдали', text: 'Дом & двор' }, { uri: 'file:///cache/1' });
  const [sent] = server.calls;
  // The `&` in the text has to be encoded; left bare, it would end the value after `Дом ` and
  // start another parameter.
  expect(sent?.path).toBe(`events/?${new URLSearchParams({ title: 'Сдали', text: 'Дом & двор' })}`);
  expect(sent?.body).toMatch(
    /name="image"; filename="image.jpg"\r\nContent-Type: image\/jpeg\r\n\r\nfile:\/\/\/cache\/1/,
  );
  // Relies on the server listing the newest item first: the one accepted here must be the one just
  // created.
  const [item] = await getEvents();
  await eventAction(item?.id ?? '', 'accept');
  expect(await getEvents()).toContainEqual(expect.objectContaining({ title: 'Сдали', is_accepted: true }));
});
