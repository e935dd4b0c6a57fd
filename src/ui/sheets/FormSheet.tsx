import { useReducer } from 'react';
import { View } from 'react-native';
import { enterSends } from '@/core/screen/keyboard';
import { LockableFields } from '@/core/screen/LockableFields';
import { useIsOutdated } from '@/core/screen/outdated';
import { useSave } from '@/core/screen/useSave';
import { createStyles } from '@/core/theme/theme';
import { FormHold } from '@/ui/controls/formHold';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FieldError } from '@/ui/fields/FieldError';
import { KeptChoices } from '@/ui/fields/keptChoices';
import { useNewest } from '@/ui/hooks/useNewest';
import { Sheet, type SheetProps } from './Sheet';
import { isUnread } from './SheetContent';

export interface FormSheetProps
  extends Pick<
    SheetProps,
    'children' | 'onClose' | 'load' | 'toTopOn' | 'foot' | 'wide' | 'centred' | 'closeButton' | 'unseen' | 'style'
  > {
  title: string;
  /** Caption of the main button. */
  submit: string;
  onSubmit: () => unknown;
  /** While it sends, the sheet stays and takes no presses. */
  busy: boolean;
  busyText?: string;
  /** The red line above the buttons. */
  error?: string;
  disabled?: boolean;
  danger?: boolean;
  cancel?: string;
  /** Its entries outlast the sheet, so a choice may have been archived since: its picker then takes it back. */
  kept?: boolean;
}

/**
 * The bottom sheet of every form: fields, what is wrong, the main button and the way out. A `foot`, such as a total,
 * stays in sight above the buttons. With a `load`, nothing can be sent until it is read, and a press while it is read
 * anew waits for that in a sheet that stays; nor can it while one of the fields is still recognising or uploading
 * (`useFormHold`).
 */
export function FormSheet(props: FormSheetProps) {
  const {
    submit,
    onSubmit: send,
    busy: sends,
    busyText,
    error,
    disabled,
    danger,
    cancel,
    kept,
    foot,
    children,
    ...sheet
  } = props;
  const styles = useStyles();
  // What a press waited for may have switched the button off.
  const { waits, run } = useSave(sheet.load?.settle, () => (disabled ? undefined : send()));
  // Every field is handed it for Enter, and a form makes a new one at each keystroke.
  const onSubmit = useNewest(run);
  const busy = sends || waits;
  const unread = isUnread(sheet.load);
  const [holds, countHold] = useReducer((count: number, step: number) => count + step, 0);
  const off = useIsOutdated() || holds > 0 || disabled || unread;
  const ending = (
    <>
      {foot && !unread ? <LockableFields locked={busy}>{foot}</LockableFields> : null}
      <FieldError text={error} />
      <View style={styles.buttons}>
        <PrimaryButton
          title={cancel ?? 'Отмена'}
          variant="secondary"
          wayOut
          disabled={busy}
          onPress={sheet.onClose}
          style={styles.button}
        />
        <PrimaryButton
          title={submit}
          variant={danger ? 'danger' : 'primary'}
          loading={busy}
          loadingText={busyText}
          disabled={off}
          onPress={onSubmit}
          style={[styles.button, submit.length >= 25 && styles.long]}
        />
      </View>
    </>
  );
  return (
    <Sheet {...sheet} scroll foot={ending} locked={busy} onEnter={enterSends && !busy && !off ? onSubmit : undefined}>
      <LockableFields locked={busy} style={styles.fields}>
        <FormHold value={countHold}>
          <KeptChoices value={Boolean(kept)}>{children}</KeptChoices>
        </FormHold>
      </LockableFields>
    </Sheet>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  fields: { gap: sizes.gap },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  button: { flexGrow: 1, flexBasis: 130 },
  // In half of a phone's width such a caption would take three lines.
  long: { flexBasis: 200 },
}));
