/*
 * Checks title sorting in both directions, the ascending order used for an order that names no
 * title, and that the rows passed in stay as they were.
 */
import { sortByTitle } from './titleSort';

test.each([
  ['title_asc', ['Ель', 'ёлка', 'Жесть', 'арматура', ''], ['', 'арматура', 'ёлка', 'Ель', 'Жесть']],
  ['title_desc', ['Ель', 'ёлка', 'Жесть'], ['Жесть', 'Ель', 'ёлка']],
  ['date_desc', ['б', 'А'], ['А', 'б']],
])('%s: %j', (order, titles, sorted) => {
  const items = titles.map((title) => ({ title }));
  expect(sortByTitle(items, ({ title }) => title, order).map(({ title }) => title)).toEqual(sorted);
  expect(items.map(({ title }) => title)).toEqual(titles);
});
