import { barePath, type Fields, idsInBody, idsInPath, type WriteContent } from './writeSubjects';

const MOST_KNOWN = 20_000;

/** What tells a record from others, for a person: its names, its day, and the records that it belongs to. */
const TELLING = /(title|name|patronymic|_id)$|^(number|day|month|year)$/;

/** The records read so far, by id and then by the path that they came from: two kinds may share an id. */
const known = new Map<string, Map<string, Fields>>();

export function learnRecord(id: string, from: string, record: Fields) {
  if (known.size >= MOST_KNOWN) known.clear();
  known.set(id, (known.get(id) ?? new Map<string, Fields>()).set(from, record));
}

export const knownRecords = (id: string) => [...(known.get(id)?.values() ?? [])];

/** What was read of the record that a path names last. */
export const recordsAt = (url: string) =>
  [...(known.get(idsInPath(url).at(-1) ?? '') ?? [])].flatMap(([from, record]) =>
    barePath(url).startsWith(from) ? [record] : [],
  );

/** The record of that id; of several, the one whose path fits the hint. */
function recordOf(id: string, fits: (from: string) => boolean) {
  const found = [...(known.get(id) ?? [])];
  const fitting = found.findLast(([from]) => fits(from));
  const isOneName = new Set(found.map(([, record]) => nameOf(record))).size === 1;
  return (fitting ?? (isOneName ? found[0] : undefined))?.[1];
}

export function nameOf({ title, surname, name, patronymic, full_name, number, material_title }: Fields = {}) {
  const person = [surname, name, patronymic].filter(Boolean).join(' ');
  const text = title || person || full_name || (number && `№ ${number}`) || material_title;
  return typeof text === 'string' ? text : undefined;
}

/** The name of the record that a field such as `role_id` points to. */
export const nameAt = (field: string, id: string) =>
  nameOf(recordOf(id, (from) => from.includes(field.split('_').at(-2) ?? field)));

/** The name of the record that a reference such as "object:17" or a bare id points to, unless several kinds share the id. */
export const nameOfId = (reference: string | number) =>
  nameOf(recordOf(String(reference).replace(/^\w+:/, ''), () => false));

/**
 * What the device knows by now of the record that a write changes, and the names of those that it names. It is kept
 * with the write, since its user may have to know it again after a restart.
 */
export function namesFor({ url, data }: Pick<WriteContent, 'url' | 'data'>) {
  const id = idsInPath(url).at(-1);
  const record = id ? recordOf(id, (from) => barePath(url).startsWith(from)) : undefined;
  const target =
    record && Object.fromEntries(Object.entries(record).filter(([field, value]) => value && TELLING.test(field)));
  const names = idsInBody([data, target]).flatMap(([field, id]) => {
    const name = nameAt(field, id);
    return name ? [[id, name] as const] : [];
  });
  return { target, names: names.length ? Object.fromEntries(names) : undefined };
}
