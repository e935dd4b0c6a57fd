import { create } from 'zustand';
import { useSessionStore } from '@/core/session/sessionStore';

/** The reading of a whole list by a `remembered` endpoint, not by a function around it. */
export interface ReadList<Row> {
  (org: string): Promise<Row[]>;
  isRemembered: true;
}

const FRESH_MS = 5 * 60_000;

const useLists = create(() => new Map<object, { asked: number; at: number; rows: unknown[] }>());

let asked = 0;
/** Lists asked for up to here were somebody else's. */
let forgotten = 0;

useSessionStore.subscribe((session, before) => {
  if (session.userId === before.userId && session.organizationId === before.organizationId) return;
  forgotten = asked;
  useLists.setState(new Map(), true);
});

/** An object filters by what it holds. */
const isFilter = (value: unknown): boolean =>
  typeof value === 'object' && value ? Object.values(value).some(isFilter) : Boolean(value);

function keep(read: object, when: number, rows: unknown[]) {
  const isNewest = when > (useLists.getState().get(read)?.asked ?? forgotten);
  if (isNewest) useLists.setState((all) => new Map(all).set(read, { asked: when, at: Date.now(), rows }), true);
}

/**
 * An endpoint whose list pickers choose from: the last reply without a filter is remembered, whoever asked for it. It may
 * hold all `of` another list too: the rows that this `has`.
 */
export function remembered<Query extends [org?: string, ...filter: unknown[]], Row>(
  read: (...query: Query) => Promise<Row[]>,
  part?: { of: ReadList<Row>; has: (row: Row) => boolean },
) {
  async function remembering(...query: Query): Promise<Row[]> {
    asked += 1;
    const mine = asked;
    const rows = await read(...query);
    if (query.slice(1).some(isFilter)) return rows;
    keep(endpoint, mine, rows);
    if (part) keep(part.of, mine, rows.filter(part.has));
    return rows;
  }
  const endpoint = Object.assign(remembering, { isRemembered: true as const });
  return endpoint;
}

/** Whether it was read within the last minutes. */
export const isFresh = (read: ReadList<unknown>) => Date.now() - (useLists.getState().get(read)?.at ?? 0) < FRESH_MS;

/** What the first of these endpoints that has answered this user gave last. */
export const useLastList = <Row>(reads: ReadList<Row>[]) =>
  useLists((all) => reads.map((read) => all.get(read)).find(Boolean)?.rows) as Row[] | undefined;
