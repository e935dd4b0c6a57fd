import type { Id } from '@/api/common/types';
import { OBJECT_TYPE_LABELS, type ObjectStatus, type WorkObject } from '@/api/work/workObjects';
import { matchesQuery } from '@/core/text/search';
import { labelOf } from '@/core/text/text';
import { sortByTitle, type TitleSort } from '@/ui/lists/titleSort';

export interface TreeRow {
  object: WorkObject;
  /** 0 at the top level. */
  depth: number;
}

export type StatusFilter = ObjectStatus | 'all';

/** The objects by their parent's id; those of the top level stand under null. */
function byParent(objects: readonly WorkObject[]) {
  const groups = new Map<Id | null, WorkObject[]>();
  for (const object of objects) {
    const parent = object.parent_id ?? null;
    const group = groups.get(parent);
    if (group) group.push(object);
    else groups.set(parent, [object]);
  }
  return groups;
}

/** Every object directly above its subtree. What can't be reached from the top level is left out. */
export function buildTree(objects: readonly WorkObject[], sort: TitleSort): TreeRow[] {
  const children = byParent(sortByTitle(objects, ({ title }) => title, sort));
  const below = (parent: Id | null, depth: number): TreeRow[] =>
    (children.get(parent) ?? []).flatMap((object) => [{ object, depth }, ...below(object.id, depth + 1)]);
  return below(null, 0);
}

/** A row that passes keeps its depth, whether or not its parent does. */
export const filterTree = (rows: readonly TreeRow[], filter: StatusFilter, query: string) =>
  rows.filter(
    ({ object: { title, address, type, status, date_start, date_end } }) =>
      (filter === 'all' || (status ?? 'ACTIVE') === filter) &&
      matchesQuery([title, address, labelOf(OBJECT_TYPE_LABELS, type, ''), status, date_start, date_end], query),
  );

export const indentOf = (depth: number) => Math.min(depth, 4) * 18;

/** All but the object itself and what lies below it: a circle of parents would drop out of the tree for good. */
export function possibleParents(objects: readonly WorkObject[], id?: Id): WorkObject[] {
  const children = byParent(objects);
  const barred = new Set(id ? [id] : []);
  // The loop also visits what it adds, each once.
  for (const parent of barred) for (const child of children.get(parent) ?? []) barred.add(child.id);
  return objects.filter((object) => !barred.has(object.id));
}
