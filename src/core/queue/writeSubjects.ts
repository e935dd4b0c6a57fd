import type { QueuedRequest } from './waitingWrites';

export type Write = Pick<QueuedRequest, 'method' | 'url' | 'data' | 'target'>;

export type Fields = Record<string, unknown>;

export const isFields = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(Object.getPrototypeOf(value) ?? {}) === null;

/** The ledger's records carry theirs as `_id`. */
export function idOf(record: unknown) {
  const id = isFields(record) ? (record.id ?? record._id) : undefined;
  return typeof id === 'string' || typeof id === 'number' ? String(id) : undefined;
}

/** A path without its query and its closing slash. */
export const barePath = (url: string) => url.replace(/\/?(\?.*)?$/, '');

/** What a write changes: its path, with archiving and unarchiving, blocking and unblocking as one. */
export const subject = (url: string) => barePath(url).replace(/\/un(archive|block)$/, '/$1');

const stepsOf = (url: string) =>
  barePath(url)
    .replace(/(^|\/)organizations?\/[^/]+\//, '$1')
    .split('/');

/** The records that a path names. An id holds a digit; so does a word such as "ks2", but only at its end. */
export const idsInPath = (url: string) => stepsOf(url).filter((step) => /\d/.test(step) && !/^[a-z]{2}\d$/.test(step));

/** The records that a body names, at any depth, each with its field. */
export function idsInBody(value: unknown, field = ''): [field: string, id: string][] {
  if (Array.isArray(value)) return value.flatMap((item) => idsInBody(item, field));
  if (isFields(value)) return Object.entries(value).flatMap(([name, item]) => idsInBody(item, name));
  return value && /_ids?$/.test(field) && field !== 'organization_id' ? [[field, String(value)]] : [];
}

const idsBesides = ({ data, target }: Write) => idsInBody([data, target]).map(([, id]) => id);

/**
 * Whether a step must not go past a waiting write: one of the two changes a record that the other names. A step on no
 * single record, such as closing a month, depends on all writes whose path begins as its own; `after` names further ones.
 */
export function dependsOn(step: Write, waiting: Write, after: readonly string[] = []) {
  const [own, changed] = [idsInPath(step.url), idsInPath(waiting.url)];
  const named = [...changed, ...idsBesides(waiting)];
  const areas = own.length ? after : [stepsOf(step.url)[0], ...after];
  return (
    areas.includes(stepsOf(waiting.url)[0] ?? '') ||
    own.some((id) => named.includes(id)) ||
    idsBesides(step).some((id) => changed.includes(id))
  );
}

/** Whether two writes enter the same thing, which the given fields of their bodies name. */
export function isSameEntry(a: Write, b: Write, onePer?: readonly string[]) {
  const entry = ({ method, url, data }: Write) =>
    JSON.stringify([method, barePath(url), onePer?.map((name) => (isFields(data) ? data[name] : null))]);
  return onePer !== undefined && entry(a) === entry(b);
}
