import { NotKeptError } from '@/core/server/errors';
import type { Loaded } from './useLoad';

const CHANGED = 'Пока вы смотрели, запись изменили. Проверьте, что показано теперь, прежде чем продолжать';

/**
 * Takes a step that approves, posts or removes by place, but only for what the user has seen: it reads that again first.
 * When it has changed, the new state shows and the step fails with a sentence that says so; without a reply it fails too.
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
  const newest = await reread();
  // The step's own text says that it failed.
  if (data === undefined || newest === undefined) throw new Error('What is shown could not be read again');
  if (JSON.stringify(seen(newest)) === JSON.stringify(seen(data))) return step();
  reveal?.();
  throw new NotKeptError(CHANGED);
}
