/*
 * Checks which entries of a navigation stack keep their screens: the newest copy of each, newest
 * first, and ten at most.
 */
import { livingScreens } from './livingScreens';

/**
 * Cards share one route and differ by id alone, which is what tells records apart.
 */
const card = (id: number) => ({ key: `card ${id}`, name: 'tasks/[id]', params: { id } });

test('of a section only the newest copy lives, whatever its query; cards of other records are no copies', () => {
  const places = { name: 'places/index' };
  // The two "places" entries count as one screen, since the query is no part of the route's name;
  // the older one is dropped.
  const stack = [{ ...places, key: 'old', params: { new: 'place' } }, card(1), card(2), { ...places, key: 'new' }];
  expect(livingScreens(stack)).toEqual(['new', 'card 2', 'card 1']);
});

test('a long way from card to card lets the oldest go', () => {
  // Ids run from 0 to 29, so the ten newest are 29 down to 20.
  const living = livingScreens(Array.from({ length: 30 }, (_, id) => card(id)));
  expect([living.length, living.at(-1)]).toEqual([10, 'card 20']);
});
