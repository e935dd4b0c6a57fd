import { type PropsWithChildren, useState } from 'react';
import { Text } from 'react-native';
import { createStyles } from '@/core/theme/theme';
import { TextField } from '@/ui/fields/TextField';
import { FormSheet, type FormSheetProps } from './FormSheet';

interface ReasonSheetProps extends PropsWithChildren<Omit<FormSheetProps, 'onSubmit'>> {
  /** Gets the trimmed reason. */
  onSubmit: (reason: string) => unknown;
  /** Says above the field what the step does; `children` stand between the two. */
  message?: string;
  label?: string;
  placeholder?: string;
  /** The fewest characters that count as a reason; with 0 it may be left out. */
  shortest?: number;
  /** Said when the reason is too short. */
  missing?: string;
  /** The main button is off until the reason is long enough, in place of saying so. */
  waitsForReason?: boolean;
}

const missingText = (shortest: number) =>
  shortest > 1 ? `Укажите причину — минимум ${shortest} ${shortest < 5 ? 'символа' : 'символов'}` : 'Укажите причину';

/** Asks for the written reason of a step that can't be taken back. */
export function ReasonSheet(props: ReasonSheetProps) {
  const { onSubmit, message, label = 'Причина', placeholder, shortest = 3, missing, waitsForReason, ...sheet } = props;
  const styles = useStyles();
  const [reason, setReason] = useState('');
  const [wrong, setWrong] = useState(false);
  const isShort = reason.trim().length < shortest;
  const submit = () => {
    setWrong(isShort);
    return isShort ? undefined : onSubmit(reason.trim());
  };
  return (
    <FormSheet danger {...sheet} disabled={sheet.disabled || (waitsForReason && isShort)} onSubmit={submit}>
      {message ? <Text style={styles.message}>{message}</Text> : null}
      {sheet.children}
      <TextField
        label={label}
        placeholder={placeholder}
        required={shortest > 0}
        multiline
        value={reason}
        onChangeText={setReason}
        error={wrong && isShort ? (missing ?? missingText(shortest)) : undefined}
      />
    </FormSheet>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  message: { fontSize: fonts.sm, color: colors.textSecondary },
}));
