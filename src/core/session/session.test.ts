/*
 * Signs in and out through the auth store and checks what `loadSession` then writes into the
 * session store. The tests make the sandbox server refuse, drop or hold calls, to show which parts
 * of the session survive and whose they are. Replies are held back where the order of overlapping
 * loads decides.
 */
import { freshApp, OWNER, WORKER } from '@tests/sandbox';
import { useAuthStore } from './auth';
import { isAdminLike, loadSession, normalizeOrgId } from './session';
import { useSessionStore } from './sessionStore';
import { clearTokens, setTokens } from './tokens';

/**
 * Read anew at each call, since a state taken earlier doesn't show later changes.
 */
const session = () => useSessionStore.getState();
const auth = () => useAuthStore.getState();

test('signing in fills the session, signing out empties it', async () => {
  await freshApp(OWNER);
  expect(session()).toMatchObject({
    fullName: 'Воронцов Андрей Павлович',
    organizationId: 'org-1',
    isConvener: true,
    roleTitle: 'Руководитель',
  });
  await auth().signOut();
  expect([session().userId, session().organizationId, session().isConvener]).toEqual([undefined, undefined, false]);
});

// The server's own words come first. A refusal or a reply without a token blames the login or
// password; other failures blame the connection.
test.each([
  ['the server says why', 403, { detail: 'Учётная запись заблокирована' }, 'Учётная запись заблокирована'],
  ['the server says nothing', 401, {}, 'Неверный логин или пароль'],
  ['the reply has no token', 200, {}, 'Неверный логин или пароль'],
  ['the server fails', 500, {}, 'Не удалось войти — проверьте связь'],
])('a failed sign-in: %s', async (_, status, body, text) => {
  const server = await freshApp();
  server.fail('POST users/signin', { status, body });
  expect(await auth().signIn(...OWNER)).toBe(false);
  expect(auth()).toMatchObject({ isAuthenticated: false, isLoading: false, error: text });
});

test('without a network nobody is told that the password is wrong', async () => {
  const server = await freshApp();
  server.fail('POST users/signin', { drop: true });
  expect(await auth().signIn(...OWNER)).toBe(false);
  expect(auth().error).toBe('Не удалось войти — проверьте связь');
});

test('a second sign-in while one runs sends nothing and does no harm', async () => {
  const server = await freshApp();
  // The first call sets `isLoading` before it waits for anything, so the second finds it set and
  // answers false at once.
  expect(await Promise.all([auth().signIn(...OWNER), auth().signIn(...OWNER)])).toEqual([true, false]);
  expect(server.sent('POST users/signin')).toHaveLength(1);
  expect(auth().isAuthenticated).toBe(true);
});

test('a start without a network keeps the user, the organization and the rights', async () => {
  const server = await freshApp(OWNER);
  server.fail('', { drop: true }, 9);
  // The stored tokens alone decide `isAuthenticated`. Without a reply to `users/me`, `loadSession`
  // changes nothing.
  await auth().bootstrap();
  expect(auth().isAuthenticated).toBe(true);
  expect(session()).toMatchObject({ organizationId: 'org-1', isConvener: true });
});

test('a refresh token alone counts as signed in', async () => {
  const server = await freshApp();
  server.fail('', { drop: true }, 9);
  await setTokens({ refresh: 'r' });
  await auth().bootstrap();
  expect(auth().isAuthenticated).toBe(true);
});

test('the next user has nothing of the last one, even while the server does not say who they are', async () => {
  const server = await freshApp(OWNER);
  // Only the tokens go, so the owner's session is still in the store when the worker signs in.
  // `startSession` has to empty it before it asks who this is.
  await clearTokens();
  await auth().bootstrap();
  server.fail('GET users/me', { status: 503 }, 2);
  expect(await auth().signIn(...WORKER)).toBe(true);
  expect(session()).toEqual(useSessionStore.getInitialState());
});

test('rights that get lost on the way stay as they were, but never those of the user before', async () => {
  const server = await freshApp(WORKER);
  const { permissions, memberObjectIds } = session();
  // Were these empty from the start, keeping them couldn't be told from losing them.
  expect([permissions, memberObjectIds]).not.toContainEqual([]);
  server.fail('GET users/me/permissions', { drop: true }, 2);
  await loadSession();
  expect(session()).toMatchObject({ permissions, memberObjectIds, hasRights: true });
  // With another id held, `loadSession` falls back on the initial state instead of the rights in
  // the store.
  useSessionStore.setState({ userId: 'somebody-else' });
  await loadSession();
  expect(session()).toMatchObject({ permissions: [], memberObjectIds: [], hasRights: false });
});

test('on a slow network the first reply counts, though it was asked for again meanwhile', async () => {
  const server = await freshApp(OWNER);
  useSessionStore.setState({ userId: undefined });
  const slow = server.hold('GET users/me/permissions');
  const first = loadSession();
  await slow.arrived;
  // Set only once the first request has arrived, so that this hold catches the second load. If the
  // loads are numbers 5 and 6 and 4 was the last to settle, 5 still counts, because only a load
  // that has ended outdates the older ones.
  const slower = server.hold('GET users/me/permissions');
  void loadSession();
  await slower.arrived;
  slow.release();
  expect(await first).toBe(true);
  expect(session().userId).toBe('user-1');
  slower.release();
});

test('a reply that comes after the sign-out is dropped', async () => {
  const server = await freshApp(OWNER);
  const { arrived, release } = server.hold('GET users/me');
  const load = loadSession();
  await arrived;
  // `resetSession` marks every load begun so far as settled, so the held reply finds its number
  // used up and writes nothing.
  await auth().signOut();
  release();
  expect(await load).toBe(false);
  expect(session().userId).toBeUndefined();
});

// A list gives its first id; an empty text or a number gives none.
test.each([
  [['a', 'b'], 'a'],
  [[], undefined],
  ['', undefined],
  [7, undefined],
  ['a', 'a'],
])('the organization in %j is %j', (value, id) => expect(normalizeOrgId(value)).toBe(id));

// The role is compared to the letter, capital included. A server field that is false still wins
// over the session's own, as only null or undefined passes the choice on.
test.each([
  [{ role_title: 'Администратор' }, true],
  [{ roleTitle: 'администратор' }, false],
  [{ isSuperuser: true }, true],
  [{ is_convener: false, isConvener: true }, false],
  [undefined, false],
])('%j counts as an administrator: %j', (user, yes) => expect(isAdminLike(user)).toBe(yes));
