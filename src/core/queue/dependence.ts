import { holdsRecord } from '@/core/screen/changedRecords';
import { recordsAt } from './knownNames';
import {
  barePath,
  fieldsIn,
  idsBesides,
  idsInBody,
  idsInPath,
  isFields,
  recordsInPath,
  subject,
  type WriteContent,
} from './writeSubjects';

/** Waiting writes that another one must not go past, though they change no record that it names. */
export interface After {
  /** What their endpoints call them in `waits`. */
  what: readonly string[];
  /**
   * The fields, such as "material_id", in which both must name the same; "from_material_id" counts as that one too,
   * and any such field as "id".
   * None: all writes of that name. Left out: those that have to do with the record in the path of the later write.
   */
  same?: readonly string[];
}

export interface OrderOptions {
  /**
   * For a POST of which the server takes only one: the fields of its body that name the thing, none when its path does.
   * A later one replaces the one that waits.
   */
  onePer?: readonly string[];
  after?: readonly After[];
}

const ENDING = /\/(archive|block)$/;

/** The record that a write edits, archives or deletes. */
function editedId({ method, url }: WriteContent) {
  const record = subject(url).replace(ENDING, '');
  return method === 'post' ? undefined : idsInPath(url).find((id) => record.endsWith(`/${id}`));
}

/** Whether the older write changes a record that the later one names in its path or its body. */
const changesNamed = (write: WriteContent, older: WriteContent) =>
  recordsInPath(write.url).some((record) => recordsInPath(older.url).includes(record)) ||
  idsBesides(write).some((id) => id === editedId(older));

/** Whether a write names the record that another one edits, archives or deletes. */
const namesEdited = ({ url, data }: WriteContent, edit: WriteContent) =>
  recordsInPath(url).includes(recordsInPath(edit.url).at(-1) ?? '') ||
  idsInBody(data).some(([, id]) => id === editedId(edit));

/** The server may take no more of a record that is deleted, archived or blocked. */
const endsNamed = (write: WriteContent, older: WriteContent) =>
  (write.method === 'delete' || ENDING.test(subject(write.url))) && namesEdited(older, write);

/** Nor may it take any before that is taken back. */
const restoresNamed = (write: WriteContent, older: WriteContent) =>
  /\/un(archive|block)$/.test(barePath(older.url)) && namesEdited(write, older);

/** Whether a write would be refused, or come to mean something else, if it went past an older one. */
export const needs = (write: WriteContent, older: WriteContent, { after }: OrderOptions) =>
  isDeclared(write, older, after) || endsNamed(write, older) || restoresNamed(write, older);

/**
 * Whether a write that is about to leave, and may wait, must first let an older one go: one that it needs, or that
 * enters or changes the very same.
 */
export const goesBehind = (write: WriteContent, older: WriteContent, order: OrderOptions) =>
  isSameEntry(older, write, order.onePer) ||
  needs(write, older, order) ||
  (write.method !== 'post' && subject(older.url) === subject(write.url));

/** Whether a waiting write should let an older one go first, though it may not need it. */
export const isNeededFirst = (write: WriteContent, older: WriteContent) =>
  write.method !== 'post' && changesNamed(write, older);

/** Whether a step, which can't wait, fails unless an older write has gone. */
export const stepNeeds = (step: WriteContent, older: WriteContent, { after }: OrderOptions) =>
  changesNamed(step, older) || isDeclared(step, older, after);

function agreeIn(name: string, write: WriteContent, older: WriteContent) {
  const valuesIn = (value: unknown) =>
    fieldsIn(value).flatMap(([field, one]) => (`_${field}`.endsWith(`_${name}`) ? [String(one)] : []));
  const own = valuesIn([write.data, recordsAt(write.url)]);
  // What isn't known of a stored record may be the same; a new one tells all in its body.
  if (own.length === 0) return idsInPath(write.url).length > 0;
  const others = [...valuesIn([older.data, older.target]), ...idsInPath(older.url)];
  // Two that both leave a field empty have nothing in common by that.
  return others.some((value) => value !== 'null' && own.includes(value));
}

function isOfItsRecord(write: WriteContent, older: WriteContent) {
  const named = [...idsInPath(older.url), ...idsInBody([older.data, older.target]).map(([, id]) => id)];
  return (
    idsInPath(write.url).some((id) => named.includes(id)) || holdsRecord(recordsAt(write.url), idsInPath(older.url))
  );
}

/** Whether the older write is one of those that the later one's endpoint declares. */
export const isDeclared = (write: WriteContent, older: WriteContent, after: readonly After[] = []) =>
  after.some(
    ({ what, same }) =>
      // An earlier version of the app stored no names.
      (older.kind === undefined || what.includes(older.kind)) &&
      (same ? same.every((name) => agreeIn(name, write, older)) : isOfItsRecord(write, older)),
  );

/** Whether two writes enter the same thing, which the given fields of their bodies name. */
export function isSameEntry(a: WriteContent, b: WriteContent, onePer?: readonly string[]) {
  const entry = ({ method, url, data }: WriteContent) =>
    JSON.stringify([method, barePath(url), onePer?.map((name) => (isFields(data) ? data[name] : null))]);
  return onePer !== undefined && entry(a) === entry(b);
}
