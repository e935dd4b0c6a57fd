import { type ToastKind, useToast } from '@/core/feedback/toasts';
import { type Change, useAction } from '@/core/screen/useAction';
import { saveInWebEdition } from './webEdition';

interface WebDownload extends Pick<Change<unknown>, 'key' | 'record' | 'showError'> {
  read: (org: string) => Promise<Blob>;
  /** With its extension, which tells the type. */
  name: string;
  /** What the phone says once the file has come: that it can be had in the web edition. */
  notice: string;
  /** The kind of that toast, "error" unless given; or a function that shows the notice in its place. */
  noticeAs?: ToastKind | ((notice: string) => void);
  /** Shown when the server gives no text of its own. */
  fail: string;
}

/** Fetches one file at a time, or one for each `record`, that a browser saves, while the phone only says where to get it. */
export function useWebDownload() {
  const toast = useToast();
  const action = useAction();

  const run = ({ read, name, notice, noticeAs = 'error', ...change }: WebDownload) => {
    const handOver = (content: Blob) => {
      if (saveInWebEdition(content, name)) return;
      if (typeof noticeAs === 'function') noticeAs(notice);
      else toast(notice, noticeAs);
    };
    return action.run({ ...change, send: (org) => read(org).then(handOver) });
  };

  return { run, busy: action.busy };
}
