import { knownRecords, learnRecord, nameAt } from './knownNames';
import { getQueue, type QueuedRequest } from './waitingWrites';
import { barePath, type Fields, idOf, isFields } from './writeSubjects';

/*
 * A record that came from the server shows the changes of it that wait, else a form over it would undo them. Each is
 * known by where it was read: the rows of "things/" are changed at "things/<id>", their `parts` at "parts/<id>" or
 * "things/<id>/parts/<id>". A copy is known by its id, as long as it has all the record's fields.
 */

/** Gives a record as its waiting writes will leave it. It may meet a record that has them already. */
export type Amend<T> = { bivariant(record: T): T }['bivariant'];

interface Source {
  /** The path or the field that it came from. */
  from: string;
  paths: (id?: string) => string[];
  amend?: Amend<unknown>;
}

type Sent = Pick<QueuedRequest, 'method' | 'url' | 'data'>;

const sources = new WeakMap<object, Source>();

const TOGGLES: Record<string, Fields> = {
  archive: { is_archived: true },
  unarchive: { is_archived: false },
  block: { is_blocked: true },
  unblock: { is_blocked: false },
};

function note(value: unknown, source: Source) {
  if (Array.isArray(value)) for (const item of value) note(item, source);
  if (!isFields(value)) return;
  const id = idOf(value);
  if (id) learnRecord(id, source.from, value);
  if (id || !Array.isArray(value.items)) sources.set(value, source);
  for (const [field, part] of Object.entries(value)) {
    if (typeof part !== 'object' || part === null) continue;
    const paths = (partId?: string) =>
      partId ? [field, ...source.paths(id).map((own) => `${own}/${field}`)].map((list) => `${list}/${partId}`) : [];
    // What has no id of its own only wraps the records of its path.
    const wrapped =
      field === 'items' ? source : { from: source.from, paths: (of?: string) => (of ? source.paths(of) : []) };
    note(part, id ? { from: field, paths } : wrapped);
  }
}

/** Takes note of where the records of a reply come from, and gives it with their waiting changes. */
export function fromServer<T>(url: string, reply: T, amend?: Amend<unknown>): T {
  const path = barePath(url);
  const list = path.replace(/\/organization\/[^/]+$/, '');
  const paths = (id?: string) => {
    const end = id ? `${path}/`.lastIndexOf(`/${id}/`) : -1;
    if (!id) return [path];
    return [...new Set([path, ...(end < 0 ? [list, path] : [path.slice(0, end)]).map((at) => `${at}/${id}`)])];
  };
  note(reply, { from: list, paths, amend });
  return withWaiting(reply);
}

/** The fields that a write sets in the record at a path: its own, or the one that the rest of its path names. */
function fieldsSet({ method, url, data }: Sent, path: string): Fields | undefined {
  if ((method !== 'patch' && method !== 'put') || !url.startsWith(path)) return undefined;
  const body = isFields(data) ? data : {};
  const written = barePath(url);
  if (written === path) return body;
  const field = written.startsWith(`${path}/`) ? written.slice(path.length + 1) : '';
  return field in body ? { [field]: body[field] } : TOGGLES[field];
}

/** The server puts a name beside an id, as `role_title` beside `role_id`: it goes with the id that a change replaces. */
function newNames(record: object, change: Fields): Fields {
  const names = Object.entries(record).flatMap(([field, id]) => {
    if (!field.endsWith('_id') || !(field in change) || String(change[field]) === String(id)) return [];
    const beside = ['title', 'name'].map((end) => field.replace(/id$/, end)).filter((name) => name in record);
    return beside.map((name) => [name, nameAt(field, String(change[field])) ?? null]);
  });
  return Object.fromEntries(names);
}

function changed<T extends object>(record: T, paths: string[], writes: Sent[]): T {
  const changes = writes.flatMap((write) => paths.flatMap((path) => fieldsSet(write, path) ?? []));
  const change: Fields = Object.assign({}, ...changes);
  return changes.length ? { ...record, ...newNames(record, change), ...change } : record;
}

/** For an `amend`: the record with the waiting PATCHes and PUTs of a path other than the one that it was read from. */
export const withChangesAt = <T extends object>(path: string, record: T) => changed(record, [path], getQueue());

/** For an `amend`: the bodies that wait to be sent to a path, oldest first. */
export const waitingBodies = <Body>(url: string, writes = getQueue()) =>
  writes.filter((write) => write.url === url && write.data !== undefined).map(({ data }) => data as Body);

function sourceOf(record: Fields) {
  const isCopied = (original: Fields) => Object.keys(original).every((field) => field in record);
  return sources.get(sources.has(record) ? record : (knownRecords(idOf(record) ?? '').findLast(isCopied) ?? record));
}

function carry(value: unknown, writes: Sent[]): unknown {
  if (Array.isArray(value)) {
    const items = value.map((item) => carry(item, writes));
    return items.some((item, at) => item !== value[at]) ? items : value;
  }
  if (!isFields(value)) return value;
  let record = value;
  for (const [field, part] of Object.entries(value)) {
    const next = typeof part === 'object' ? carry(part, writes) : part;
    if (next !== part) record = { ...record, [field]: next };
  }
  const source = sourceOf(value);
  if (!source) return record;
  record = changed(record, source.paths(idOf(value)), writes);
  const amended = source.amend ? source.amend(record) : record;
  if (amended === value || !isFields(amended) || JSON.stringify(amended) === JSON.stringify(value)) return value;
  sources.set(amended, source);
  return amended;
}

/** Data with the waiting changes of all the server's records in it; the very same data when none of them has any. */
export function withWaiting<T>(data: T): T {
  const writes = getQueue();
  return writes.length ? (carry(data, writes) as T) : data;
}

/** Data with fields that the server has just taken for the record at a path; the very same data when that isn't in it. */
export const withSent = <T>(data: T, url: string, fields: unknown) =>
  carry(data, [{ method: 'patch', url, data: fields }, ...getQueue()]) as T;
