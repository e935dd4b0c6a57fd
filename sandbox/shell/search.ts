/*
 * Answers a search across the given kinds, fetched per request; a blank query gives an empty list.
 */
import type { Hono } from 'hono';
import { type SearchKind, searchIn } from '../kit/search';

export function addSearch(api: Hono, kinds: () => SearchKind[]) {
  api.get('/organizations/:org/search/', (c) => {
    const { q = '', limit_per_type = '5' } = c.req.query();
    return c.json(q.trim() ? kinds().flatMap((kind) => searchIn(kind, q, Number(limit_per_type))) : []);
  });
}
