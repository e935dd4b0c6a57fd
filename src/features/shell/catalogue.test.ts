/*
 * Compares the menu table with the screen files on disk and checks how addresses map to sections.
 * The files are read when the module loads, from a path relative to the working directory, so the
 * tests must run from the project root.
 */
import { readdirSync } from 'node:fs';
import { ROUTES, routeForPath } from './catalogue';

const files = readdirSync('src/routes', { recursive: true, encoding: 'utf8' })
  .filter((file) => file.endsWith('.tsx') && !/(_layout|\+not-found)\.tsx$/.test(file))
  .map((file) => file.replace(/\.tsx$/, ''));
/**
 * Drops the first route group and a final index: "(app)/docs/index" becomes "/docs" and
 * "(app)/index" becomes "/".
 */
const addressOf = (file: string) => `/${file.replace(/\(\w+\)\//, '').replace(/(^|\/)index$/, '')}`;
const addresses = files.map(addressOf);

test('every section of the menu has its screen', () => {
  expect(ROUTES.map(({ path }) => path).filter((path) => !addresses.includes(path))).toEqual([]);
});

// Files outside the (app) group count as open, so a new one fails here until its address is
// listed. A listed address without a file passes.
test('only the known screens are open to those who are not signed in', () => {
  const open = files.filter((file) => !file.startsWith('(app)/')).map(addressOf);
  const known = [
    ...['/login', '/register', '/recovery', '/recover-username', '/oauth-callback'],
    ...['/worker/[token]', '/tools/[token]', '/reset-password/[token]', '/install'],
  ];
  expect(open.filter((address) => !known.includes(address))).toEqual([]);
});

// Covers whole-segment matching, the longest path winning, and home not catching unknown
// addresses.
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
