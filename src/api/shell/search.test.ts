/*
 * Checks what a search asks the server for, how the limit applies to each type, and that fragments
 * of a name in lower case find a person.
 */
import { freshApp, OWNER } from '@tests/sandbox';
import { searchAll } from './search';

test('a search finds records of several areas, so many of each, with their addresses', async () => {
  const server = await freshApp(OWNER);
  const found = await searchAll('org-1', ' калуг', 2);
  // The leading space is sent untrimmed and stands as "+" in the query.
  expect(server.calls[0]?.path).toBe(
    `organizations/org-1/search/?q=${encodeURIComponent(' калуг').replace('%20', '+')}&limit_per_type=2`,
  );
  expect(found.filter(({ type }) => type === 'object')).toHaveLength(2);
  expect(found).toContainEqual(expect.objectContaining({ type: 'counterparty', path: '/counterparty/counterparty-8' }));
  const people = (await searchAll('org-1', 'абрамов серг')).filter(({ type }) => type === 'person');
  expect(people).toMatchObject([{ title: 'Абрамов Сергей Петрович' }]);
});
