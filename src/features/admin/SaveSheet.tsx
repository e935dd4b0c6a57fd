import type { PropsWithChildren } from 'react';
import { FormSheet, type FormSheetProps } from '@/ui/sheets/FormSheet';
import { type ChangeSheetProps, useSheetAction } from '@/ui/sheets/useSheetAction';

interface SaveSheetProps extends PropsWithChildren, ChangeSheetProps, Pick<FormSheetProps, 'load'> {
  title: string;
  submit: string;
  /** What keeps the form from being sent. */
  fault?: string;
  send: (org: string) => Promise<unknown>;
  done: string;
  fail: string;
}

/** The form of every tab of the panel. Mount it only while it is open. */
export function SaveSheet({ fault, send, done, fail, onSaved, onClose, ...form }: SaveSheetProps) {
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved });
  const save = () => (fault ? setError(fault) : run({ send, done, fail }));
  return <FormSheet {...form} {...sheet} onSubmit={save} />;
}
