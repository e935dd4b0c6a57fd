import { type PropsWithChildren, useState } from 'react';
import { useAction } from '@/core/screen/useAction';
import { FormSheet } from '@/ui/sheets/FormSheet';

interface SaveSheetProps extends PropsWithChildren {
  title: string;
  submit: string;
  /** What keeps the form from being sent. */
  fault?: string;
  send: (org: string) => Promise<unknown>;
  done: string;
  fail: string;
  /** Reads the list again. */
  onSaved: () => unknown;
  onClose: () => void;
}

/** The form of every tab of the panel. Mount it only while it is open. */
export function SaveSheet({ fault, send, done, fail, onSaved, onClose, ...sheet }: SaveSheetProps) {
  const action = useAction();
  const [error, setError] = useState<string>();
  const save = () => {
    if (fault) return setError(fault);
    const then = () => {
      onClose();
      return onSaved();
    };
    return action.run({ send, done, fail, showError: setError, then });
  };
  return <FormSheet {...sheet} onSubmit={save} onClose={onClose} busy={action.busy !== undefined} error={error} />;
}
