import { create } from 'zustand';
import { useSessionStore } from '@/core/session/sessionStore';

export type ReadList<Row> = (org: string) => Promise<Row[]>;

const useLists = create(() => new Map<object, { asked: number; rows: unknown[] }>());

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

/** An endpoint whose list pickers choose from: the last reply without a filter is remembered, whoever asked for it. */
export function remembered<Filter extends unknown[], Row>(read: (org: string, ...filter: Filter) => Promise<Row[]>) {
  async function remembering(org: string, ...filter: Filter): Promise<Row[]> {
    asked += 1;
    const mine = asked;
    const rows = await read(org, ...filter);
    const isNewest = mine > (useLists.getState().get(remembering)?.asked ?? forgotten);
    if (isNewest && !filter.some(isFilter))
      useLists.setState((all) => new Map(all).set(remembering, { asked: mine, rows }), true);
    return rows;
  }
  return remembering;
}

/** What a `remembered` endpoint last gave to this user; nothing for any other reading. */
export const useLastList = <Row>(read: ReadList<Row>) => useLists((all) => all.get(read)?.rows) as Row[] | undefined;
