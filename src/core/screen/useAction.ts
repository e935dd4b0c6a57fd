import axios from 'axios';
import { useEffect, useRef, useState } from 'react';
import { type ConfirmOptions, useConfirm } from '@/core/feedback/confirm';
import { type ToastKind, useToast } from '@/core/feedback/toasts';
import { blobErrorMessage, detailFromError, QueuedOfflineError } from '@/core/server/errors';
import { useSessionStore } from '@/core/session/sessionStore';
import { noticingLead, withoutLeading } from './leading';
import { underLock } from './locks';
import { tellLateChange } from './outdated';
import { useIsShown } from './shown';

type Key = string | number;

/** A toast; a plain text is one of success, and nothing is none. */
export type Notice = string | { text: string; kind: ToastKind } | false | null | undefined;

export interface Change<T> {
  /** What `busy` names while this runs, such as the id of a row. */
  key?: Key;
  /**
   * A lock of its own, such as "refill:7", in place of the screen's: changes with other locks run beside it, and it
   * holds when the tab is left and drawn anew. `useLocks` tells of it, `busy` doesn't.
   */
  lock?: string;
  /** The question that comes first. */
  ask?: ConfirmOptions;
  send: (org: string) => Promise<T>;
  /** The toast, or toasts, once the change is made. */
  done?: Notice | Notice[] | ((reply: T) => Notice | Notice[]);
  /** A text is shown when the server gives none of its own; a function makes the whole text from the failure. */
  fail: string | ((failure: unknown) => string | Promise<string>);
  /** The info toast of a change that waits for a connection, in place of the usual one. */
  queued?: string;
  /** Closes the form, reloads the list. Gets no reply when the change waits for a connection. */
  then?: (reply?: T) => unknown;
  /** Takes the failure's text in place of a toast: a form's red line. It is emptied when the change starts. */
  showError?: (text: string | undefined) => void;
}

/** The change is made by now: what goes wrong in the steps after it doesn't undo it. */
async function follow(steps: () => unknown) {
  try {
    await steps();
  } catch (failure) {
    console.warn('[action]', failure);
  }
}

function failureText(failure: unknown, fail: Change<unknown>['fail']) {
  if (typeof fail === 'function') return fail(failure);
  const isFile = axios.isAxiosError(failure) && failure.response?.data instanceof Blob;
  return isFile ? blobErrorMessage(failure, fail) : detailFromError(failure, fail);
}

async function attempt<T>(send: Change<T>['send']): Promise<{ reply: T } | { failure: unknown }> {
  try {
    return { reply: await send(useSessionStore.getState().organizationId ?? '') };
  } catch (failure) {
    return { failure };
  }
}

/**
 * Runs one change at a time: while one runs, pressing anything of the same screen again does nothing. When the user has
 * gone on by the time of the reply, what they see now is read again, a failure is a toast, and `then` leads nowhere
 * (up to its first `await`): it leaves its own screen only once the user is back on it.
 */
export function useAction() {
  const toast = useToast();
  const confirm = useConfirm();
  const running = useRef(false);
  const isMounted = useRef(false);
  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
    };
  }, []);
  const isShown = useIsShown();
  const isHere = useRef(isShown);
  const wayOut = useRef<() => void>(undefined);
  useEffect(() => {
    isHere.current = isShown;
    if (isShown) {
      wayOut.current?.();
      wayOut.current = undefined;
    }
    return () => {
      isHere.current = false;
    };
  }, [isShown]);
  const [busy, setBusy] = useState<Key>();

  /** Takes the steps after a change. They end under the lock for a row, and for a form: it may close only then. */
  async function finish<T>({ then, lock, showError }: Change<T>, reply?: T) {
    const steps = () => follow(() => then?.(reply));
    const isLate = !isHere.current;
    const rest = isLate
      ? withoutLeading(steps, (leave) => {
          wayOut.current = leave;
        })
      : noticingLead(steps, () => tellLateChange('onReturn'));
    if (isLate) tellLateChange('now');
    if (lock || showError) await rest;
    return { rest };
  }

  async function carryOut<T>(change: Change<T>) {
    const { key, lock, ask, send, done, fail, queued, showError } = change;
    if (ask && !(await confirm(ask))) return;
    if (!lock) setBusy(key ?? '');
    showError?.(undefined);
    const outcome = await attempt(send);
    if ('reply' in outcome) {
      for (const notice of [typeof done === 'function' ? done(outcome.reply) : done].flat()) {
        if (!notice) continue;
        if (typeof notice === 'string') toast(notice, 'success');
        else toast(notice.text, notice.kind);
      }
      return finish(change, outcome.reply);
    }
    if (outcome.failure instanceof QueuedOfflineError) {
      // Accepted, not failed: it goes out with the next connection.
      toast(queued ?? outcome.failure.message, 'info');
      return finish(change);
    }
    const text = await failureText(outcome.failure, fail);
    if (isMounted.current) showError?.(text);
    // The red line of a form that is gone or covered is seen by nobody.
    if (!showError || !isHere.current) toast(text, 'error');
  }

  const run = async <T>(change: Change<T>) => {
    if (change.lock) return underLock(change.lock, () => carryOut(change));
    if (running.current) return;
    running.current = true;
    // By its end the reloads have begun: they keep the steps off that the change made outdated.
    const made = await carryOut(change).finally(() => {
      running.current = false;
      setBusy(undefined);
    });
    await made?.rest;
  };

  return {
    run,
    /** The key of the running change, "" when it has none; undefined when nothing runs. */
    busy,
  };
}
