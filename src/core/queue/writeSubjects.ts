import type { QueuedRequest } from './waitingWrites';

/** What tells a write's subject: an older one that waits, or one that is about to be sent. */
export type WriteContent = Pick<QueuedRequest, 'method' | 'url' | 'data'> & Partial<QueuedRequest>;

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

/** The records that a path names, as "tasks/7". An id holds a digit; so does a word such as "ks2", but only at its end. */
export function recordsInPath(url: string) {
  const steps = barePath(url)
    .replace(/(^|\/)organizations?\/[^/]+\//, '$1')
    .split('/');
  return steps.flatMap((step, at) =>
    /\d/.test(step) && !/^[a-z]{2}\d$/.test(step) ? [`${steps[at - 1]}/${step}`] : [],
  );
}

export const idsInPath = (url: string) => recordsInPath(url).map((record) => record.replace(/^.*\//, ''));

/** All that a value holds, at any depth, each with its field. */
export function fieldsIn(value: unknown, field = ''): [field: string, value: unknown][] {
  if (Array.isArray(value)) return value.flatMap((item) => fieldsIn(item, field));
  if (isFields(value)) return Object.entries(value).flatMap(([name, item]) => fieldsIn(item, name));
  return value === undefined ? [] : [[field, value]];
}

/** The records that a body names, at any depth, each with its field. */
export const idsInBody = (body: unknown) =>
  fieldsIn(body).flatMap(([field, id]): [field: string, id: string][] =>
    id && /_ids?$/.test(field) && field !== 'organization_id' ? [[field, String(id)]] : [],
  );

/** The records besides that of its path which a write has to do with. An edit only says what its record is to hold. */
export const idsBesides = ({ method, data }: Pick<WriteContent, 'method' | 'data'>) =>
  method === 'patch' || method === 'put' ? [] : idsInBody(data).map(([, id]) => id);

/** All records that a write has to do with. */
export const idsNamed = (write: Pick<WriteContent, 'method' | 'url' | 'data'>) => [
  ...idsInPath(write.url),
  ...idsBesides(write),
];
