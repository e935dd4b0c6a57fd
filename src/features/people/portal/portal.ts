import { type Change, useAction } from '@/core/screen/useAction';
import { useLoad } from '@/core/screen/useLoad';
import { detailFromError } from '@/core/server/errors';
import { replyStatus } from '@/core/server/transport';

/** The page has no toasts: whatever happens is told on one of its two lines. */
export interface PageLines {
  /** Sets the error line; no text clears it. */
  onError: (text?: string) => void;
  /** Sets the info line; no text clears it. */
  notify: (text?: string) => void;
}

/** What each tab gets from the page. */
export interface Portal extends PageLines {
  /** Makes a call of the page under its two tokens. */
  call: <Rest extends unknown[], T>(
    endpoint: (link: string, token: string, ...rest: Rest) => Promise<T>,
    ...rest: Rest
  ) => Promise<T>;
}

export function createPortal(link: string, token: string, lines: PageLines, onRefused: () => unknown): Portal {
  const call: Portal['call'] = (endpoint, ...rest) =>
    endpoint(link, token, ...rest).catch((failure) => {
      if (replyStatus(failure) === 401) onRefused();
      throw failure;
    });
  return { ...lines, call };
}

/** `useLoad` for a tab: it needs no organization, and a failure goes to the error line while the former data stays. */
export function usePortalLoad<T>(lines: PageLines, read: () => Promise<T>, fail: string, of: readonly unknown[] = []) {
  const told = () =>
    read().catch((failure) => {
      lines.onError(detailFromError(failure, fail));
      throw failure;
    });
  return useLoad(of, told, fail, { personal: true });
}

/**
 * `useAction` for the page: it clears what both lines tell of the one before, and a failure reaches the error line also
 * when its tab has been left meanwhile.
 */
export function usePortalAction(lines: PageLines) {
  const action = useAction();
  const run = (
    of: string | Pick<Change<unknown>, 'record'>,
    fail: string | ((failure: unknown) => string),
    step: () => Promise<unknown>,
  ) => {
    const send = () => {
      lines.onError();
      lines.notify();
      return step().catch((failure) => lines.onError(detailFromError(failure, fail)));
    };
    return action.run({ ...(typeof of === 'string' ? { key: of } : of), fail, send });
  };
  return { run, busy: action.busy, sending: action.sending };
}
