import { useState } from 'react';
import { TextField } from '@/ui/fields/TextField';
import { FormSheet } from './FormSheet';

interface ReasonSheetProps {
  title: string;
  submit: string;
  /** Gets the trimmed reason. */
  onSubmit: (reason: string) => unknown;
  onClose: () => void;
  busy: boolean;
  busyText?: string;
  error?: string;
  label?: string;
  /** Said when the reason is too short. */
  missing?: string;
}

const SHORTEST = 3;

/** Asks for the written reason of a step that can't be taken back. */
export function ReasonSheet(props: ReasonSheetProps) {
  const { onSubmit, label = 'Причина', missing = 'Укажите причину — минимум 3 символа', ...sheet } = props;
  const [reason, setReason] = useState('');
  const [wrong, setWrong] = useState(false);
  const submit = () => {
    const isShort = reason.trim().length < SHORTEST;
    setWrong(isShort);
    return isShort ? undefined : onSubmit(reason.trim());
  };
  return (
    <FormSheet {...sheet} danger onSubmit={submit}>
      <TextField
        label={label}
        required
        multiline
        value={reason}
        onChangeText={setReason}
        error={wrong ? missing : undefined}
      />
    </FormSheet>
  );
}
