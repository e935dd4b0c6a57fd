import { idOf } from '@/core/queue/writeSubjects';
import { NotKeptError } from '@/core/server/errors';
import { gotNoReply } from '@/core/server/transport';
import { isSame } from './mergeChange';
import { lookAgain } from './outdated';
import type { Loaded } from './useLoad';

const CHANGED = 'Пока вы смотрели, запись изменили. Проверьте, что показано теперь, прежде чем продолжать';

/**
 * Takes a step that approves, posts or removes by place, but only for what the user has seen: it reads that again first.
 * When it has changed, the new state shows and the step fails with a sentence that says so; without a reply it fails too.
 * What the server refuses to give again is judged as it is held: of a record that is gone, the step itself tells.
 * `seen` picks what the user judges by: the very texts or the model that the screen draws are best. Leave out what
 * changes by itself, such as an address that the server signs anew. `reveal` drops what lies over the new state, such as
 * what was typed into its fields.
 */
export async function asShown<T, Reply>(
  { data, reread }: Pick<Loaded<T>, 'data' | 'reread'>,
  seen: (data: T) => unknown,
  step: () => Promise<Reply>,
  reveal?: () => void,
): Promise<Reply> {
  // The step's own text says that this failed.
  const newest = (await reread()) ?? data;
  if (data === undefined || newest === undefined) throw new Error('Nothing was shown to judge by');
  if (isSame(seen(newest), seen(data))) return step();
  reveal?.();
  // What lies under the sheet, or beside the record, is as old.
  lookAgain();
  throw new NotKeptError(CHANGED);
}

interface ShownRow<T> {
  /** As it was pressed. */
  row: T;
  seen: (row: T) => unknown;
  list: Pick<Loaded<T[]>, 'reread'>;
  /** Reads the record by its own address, or finds it in its own list where `list` reads more than that. */
  read?: (org: string, id: string) => Promise<T | null | undefined>;
}

/**
 * The same for a row of a list. With a `read`, the list, which may be long, is read again only when the record is no
 * longer as shown.
 */
export async function rowAsShown<T extends object, Reply>(
  org: string,
  { row, seen, list, read }: ShownRow<T>,
  step: (org: string, id: string) => Promise<Reply>,
): Promise<Reply> {
  const id = idOf(row) ?? '';
  const newest = await read?.(org, id).catch((failure: unknown) => {
    if (gotNoReply(failure)) throw failure;
  });
  if (newest && isSame(seen({ ...row, ...newest }), seen(row))) return step(org, id);
  const seenIn = (rows: T[]) => rows.filter((one) => idOf(one) === id).map(seen);
  return asShown({ data: [row], reread: list.reread }, seenIn, () => step(org, id));
}
