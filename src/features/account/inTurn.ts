import { QueuedOfflineError } from '@/core/server/errors';

/** Makes several changes in turn; one that is kept until there is a connection doesn't stop those after it. */
export async function inTurn(...changes: (() => Promise<unknown>)[]) {
  let kept: QueuedOfflineError | undefined;
  for (const change of changes) {
    try {
      await change();
    } catch (failure) {
      if (!(failure instanceof QueuedOfflineError)) throw failure;
      kept = failure;
    }
  }
  if (kept) throw kept;
}
