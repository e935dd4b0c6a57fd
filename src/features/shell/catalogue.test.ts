import { readdirSync } from 'node:fs';
import { isReady, ROUTES, routeForPath } from './catalogue';

const files = readdirSync('src/routes', { recursive: true, encoding: 'utf8' })
  .filter((file) => file.endsWith('.tsx') && !/(_layout|\+not-found)\.tsx$/.test(file))
  .map((file) => file.replace(/\.tsx$/, ''));
const addressOf = (file: string) => `/${file.replace(/\(\w+\)\//, '').replace(/(^|\/)index$/, '')}`;
const addresses = files.map(addressOf);

test('a section opens as soon as its screen is there, and not before', () => {
  const ready = ROUTES.filter((route) => route.ready).map(({ path }) => path);
  expect(ready).toEqual(ROUTES.map(({ path }) => path).filter((path) => addresses.includes(path)));
});

test('every signed-in screen can be opened from the search and the cards', () => {
  const signedIn = files.filter((file) => file.startsWith('(app)/')).map(addressOf);
  expect(signedIn.filter((address) => !isReady(address))).toEqual([]);
});

test('only the known screens are open to those who are not signed in', () => {
  const open = files.filter((file) => !file.startsWith('(app)/')).map(addressOf);
  const known = [
    ...['/login', '/register', '/recovery', '/recover-username', '/oauth-callback'],
    ...['/worker/[token]', '/tools/[token]', '/reset-password/[token]', '/install'],
  ];
  expect(open.filter((address) => !known.includes(address))).toEqual([]);
});

test.each([
  ['', 'home'],
  ['///', 'home'],
  ['/tasks/', 'tasks'],
  ['/tasks/123', 'tasks'],
  ['/tasksboard', undefined],
  ['/docs/plans/7', 'plans'],
  ['/docs/other', 'docs'],
  ['/timesheet/day', 'timesheet'],
  ['/timesheet/report', 'timesheet-report'],
  ['/assignments', undefined],
])('the address "%s" belongs to %s', (address, key) => expect(routeForPath(address)?.key).toBe(key));
