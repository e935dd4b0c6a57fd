import { useState } from 'react';
import type { Id } from '@/api/common/types';
import { useToast } from '@/core/feedback/toasts';
import type { LocalFile } from '@/core/files/files';
import { type Change, useAction } from '@/core/screen/useAction';
import { useLoad } from '@/core/screen/useLoad';
import { detailFromError } from '@/core/server/errors';

/** The server's calls for the documents of one kind of record. `Extra` goes along with a file: its kind, its title. */
export interface DocumentCalls<Saved, Extra> {
  read: (org: Id, recordId: Id) => Promise<Saved[]>;
  upload: (org: Id, recordId: Id, file: LocalFile, extra: Extra) => Promise<unknown>;
  remove: (org: Id, recordId: Id, document: Saved) => Promise<unknown>;
}

interface DocumentsOptions {
  /** A form's red line; without it failures are toasts. */
  showError?: (text: string | undefined) => void;
  /** A saved record has got a document, or lost one. */
  onChanged?: () => unknown;
}

interface QueuedFile<Extra> {
  key: string;
  file: LocalFile;
  extra: Extra;
}

/** The question, the toast and the failure's text, where a screen has its own. */
type Wording = Pick<Change<unknown>, 'ask' | 'done'> & { fail?: string };

export type Documents<Saved extends { id: Id }, Extra> = ReturnType<typeof useDocuments<Saved, Extra>>;

const NOT_UPLOADED = 'Не удалось загрузить файл';

/**
 * The documents of a record. Those of a saved one change on the server at once; without a `recordId` the picked files
 * wait until the record is created. Use it in a sheet that is mounted for one record only.
 */
export function useDocuments<Saved extends { id: Id }, Extra>(
  calls: DocumentCalls<Saved, Extra>,
  recordId: Id | undefined,
  { showError, onChanged }: DocumentsOptions = {},
) {
  const toast = useToast();
  const action = useAction();
  const [queued, setQueued] = useState<QueuedFile<Extra>[]>([]);
  const saved = useLoad([{ recordId }], (org) => calls.read(org, recordId ?? ''), 'Не удалось загрузить документы', {
    enabled: recordId !== undefined,
  });

  const change = (send: (org: Id) => Promise<unknown>, wording: Wording & { fail: string }, removed?: Saved) =>
    action.run({
      ...wording,
      send,
      showError,
      then: () => {
        // Else it would stay, to be deleted again, while the deletion waits or the list can't be read.
        if (removed) saved.update((all) => all.filter(({ id }) => id !== removed.id));
        return Promise.all([saved.reload(), onChanged?.()]);
      },
    });

  const add = async (pick: () => Promise<LocalFile | null>, extra: Extra, wording: Wording = {}) => {
    const fail = wording.fail ?? NOT_UPLOADED;
    // Outside the lock: a browser doesn't always tell that its picker was closed.
    const file = await pick().catch((failure) => {
      const text = detailFromError(failure, fail);
      if (showError) showError(text);
      else toast(text, 'error');
    });
    if (!file) return;
    if (recordId) return change((org) => calls.upload(org, recordId, file, extra), { ...wording, fail });
    setQueued((before) => [...before, { key: `${Date.now()}-${before.length}`, file, extra }]);
  };

  const nameFailed = ({ file }: QueuedFile<Extra>) => toast(`${NOT_UPLOADED} «${file.fileName || 'Файл'}»`, 'error');

  return {
    saved,
    queued,
    /** A file is being uploaded or deleted. */
    busy: action.busy !== undefined,
    add,
    remove: (document: Saved, wording?: Wording) =>
      change(
        (org) => calls.remove(org, recordId ?? '', document),
        { fail: 'Не удалось удалить файл', ...wording },
        document,
      ),
    unqueue: (key: string) => setQueued((before) => before.filter((other) => other.key !== key)),
    /** Sends the waiting files to the new record, one after another. Never fails: each one that does is named. */
    uploadQueued: async (org: Id, createdId: Id) => {
      for (const one of queued) await calls.upload(org, createdId, one.file, one.extra).catch(() => nameFailed(one));
    },
    /** Names the waiting files as lost: the record was accepted without an id, as when it waits for a connection. */
    giveUpQueued: () => queued.forEach(nameFailed),
  };
}
