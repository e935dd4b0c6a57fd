import axios from 'axios';
import { useEffect, useId, useRef, useState } from 'react';
import { type ConfirmOptions, useConfirm } from '@/core/feedback/confirm';
import { type ToastKind, useToast } from '@/core/feedback/toasts';
import { blobErrorMessage, detailFromError, QueuedOfflineError } from '@/core/server/errors';
import { mayHaveArrived, replyStatus } from '@/core/server/transport';
import { useSessionStore } from '@/core/session/sessionStore';
import { isLocked, underLock } from './locks';
import { lookAgain, tellLateChange } from './outdated';
import { useIsShown } from './shown';
import { isOnlyTried } from './trial';

type Key = string | number;

/** A toast; a plain text is one of success, and nothing is none. */
export type Notice = string | { text: string; kind: ToastKind } | false | null | undefined;

/** The way from a screen whose change is made. A late reply takes nobody away from where they have gone meanwhile. */
export interface Lead {
  /** Opens another screen over it, unless the user has left it. */
  on: (open: () => void) => void;
  /** Leaves it, as its work is done: at once, or when the user is back on it. */
  out: (leave: () => void) => void;
}

export interface Change<T> {
  /** What `busy` names while this runs, where the screen has several steps. */
  key?: Key;
  /**
   * The id of the record that it changes, where the screen shows several: changes of other records run beside it. The
   * buttons of that record's row are off by themselves until the reply, also when the tab is left and drawn anew.
   */
  record?: Key;
  /** The question that comes first. */
  ask?: ConfirmOptions;
  send: (org: string) => Promise<T>;
  /** The toast, or toasts, once the change is made. */
  done?: Notice | Notice[] | ((reply: T) => Notice | Notice[]);
  /** A text is shown when the server gives none of its own; a function makes the whole text from the failure. */
  fail: string | ((failure: unknown) => string | Promise<string>);
  /** The info toast of a change that waits for a connection, in place of the usual one. */
  queued?: string;
  /** Closes the form, reloads the list, leads on by `lead`. Gets no reply when the change waits for a connection. */
  then?: (reply: T | undefined, lead: Lead) => unknown;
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
 * Runs one change at a time, or one of each `record`: pressing again meanwhile does nothing. When the user has gone on by
 * the time of the reply, what they see now is read again, and a failure is a toast.
 */
export function useAction() {
  const toast = useToast();
  const confirm = useConfirm();
  const own = useId();
  const isMounted = useRef(false);
  /** The form's change may have arrived. Its user closes it to look, before sending it again. */
  const isInDoubt = useRef(false);
  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
      if (isInDoubt.current) lookAgain();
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
  const [running, setRunning] = useState<Pick<Change<unknown>, 'key' | 'record'>[]>([]);
  const step = running.find(({ record }) => record === undefined);

  /**
   * Takes the steps after a change. A form waits for their end, since it may close only then. For others the reloads have
   * begun, and keep the steps off that the change made outdated.
   */
  async function finish<T>({ then, showError }: Change<T>, reply?: T) {
    const isLate = !isHere.current;
    const lead: Lead = {
      on: (open) => {
        if (isLate) return;
        open();
        tellLateChange('onReturn');
      },
      out: (leave) => {
        if (isLate) wayOut.current = leave;
        else leave();
      },
    };
    const rest = follow(() => then?.(reply, lead));
    if (isLate) tellLateChange('now');
    if (showError) await rest;
    return { rest };
  }

  async function carryOut<T>(change: Change<T>) {
    const { send, done, fail, queued, showError } = change;
    isInDoubt.current = false;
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
    const mayArrive = mayHaveArrived(outcome.failure);
    isInDoubt.current = showError !== undefined && mayArrive;
    // An error of the server's own may come after the change was made. The steps stay on, so that it can be tried again.
    if (!mayArrive && replyStatus(outcome.failure) >= 500) lookAgain();
    const text = await failureText(outcome.failure, fail);
    if (isMounted.current) showError?.(text);
    // The red line of a form that is gone or covered is seen by nobody.
    if (!showError || !isHere.current) toast(text, 'error');
  }

  const run = async <T>(change: Change<T>) => {
    // Nothing that follows the change may run either.
    if (isOnlyTried()) return new Promise<void>(() => {});
    const { ask, record } = change;
    const lock = String(record ?? own);
    if (isLocked(lock) || (ask && !(await confirm(ask)))) return;
    const made = await underLock(lock, () => {
      setRunning((all) => [...all, change]);
      return carryOut(change).finally(() => setRunning((all) => all.filter((one) => one !== change)));
    });
    await made?.rest;
  };

  return {
    run,
    /** The key of the running change, "" when it has none; undefined when none runs but for those of a `record`. */
    busy: step && (step.key ?? ''),
    /** Anything runs, also for a `record`: a sheet stays open until its end. */
    sending: running.length > 0,
  };
}
