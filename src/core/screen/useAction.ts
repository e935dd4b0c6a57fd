import { useEffect, useRef, useState } from 'react';
import { type ConfirmOptions, useConfirm } from '@/core/feedback/confirm';
import { useToast } from '@/core/feedback/toasts';
import { detailFromError, QueuedOfflineError } from '@/core/server/errors';
import { useSessionStore } from '@/core/session/sessionStore';

type Key = string | number;

export interface Change<T> {
  /** What `busy` names while this runs, such as the id of a row. */
  key?: Key;
  /** The question that comes first. */
  ask?: ConfirmOptions;
  send: (org: string) => Promise<T>;
  /** Success toast. */
  done?: string | ((reply: T) => string);
  /** Shown when the server gives no text of its own. */
  fail: string;
  /** Closes the form, reloads the list. Gets no reply when the change waits for a connection. */
  then?: (reply?: T) => unknown;
  /** Takes the failure's text in place of a toast: a form's red line. It is emptied when the change starts. */
  showError?: (text: string | undefined) => void;
}

/** The change is made by now: what goes wrong in the steps after it doesn't undo it. */
async function follow<T>(then: Change<T>['then'], reply?: T) {
  try {
    await then?.(reply);
  } catch (failure) {
    console.warn('[action]', failure);
  }
}

/** Runs one change at a time: while one runs, pressing anything of the same screen again does nothing. */
export function useAction() {
  const toast = useToast();
  const confirm = useConfirm();
  const running = useRef(false);
  const isShown = useRef(false);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);
  const [busy, setBusy] = useState<Key>();

  async function carryOut<T>({ send, done, fail, then, showError }: Change<T>) {
    showError?.(undefined);
    let reply: T;
    try {
      reply = await send(useSessionStore.getState().organizationId ?? '');
    } catch (failure) {
      if (failure instanceof QueuedOfflineError) {
        // Accepted, not failed: it goes out with the next connection.
        toast(failure.message, 'info');
        return follow(then);
      }
      const text = detailFromError(failure, fail);
      // The red line of a form that is gone would be seen by nobody.
      return showError && isShown.current ? showError(text) : toast(text, 'error');
    }
    if (done) toast(typeof done === 'function' ? done(reply) : done, 'success');
    return follow(then, reply);
  }

  const run = async <T>(change: Change<T>) => {
    if (running.current) return;
    running.current = true;
    try {
      if (change.ask && !(await confirm(change.ask))) return;
      setBusy(change.key ?? '');
      await carryOut(change);
    } finally {
      running.current = false;
      setBusy(undefined);
    }
  };

  return {
    run,
    /** The key of the running change, "" when it has none; undefined when nothing runs. */
    busy,
  };
}
