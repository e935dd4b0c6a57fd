import { View } from 'react-native';
import { enterSends } from '@/core/screen/keyboard';
import { LockableFields } from '@/core/screen/LockableFields';
import { createStyles } from '@/core/theme/theme';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FieldError } from '@/ui/fields/FieldError';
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
}

/**
 * The bottom sheet of every form: fields, what is wrong, the main button and the way out. A `foot`, such as a total,
 * stays in sight above the buttons. With a `load`, nothing can be sent until it is read.
 */
export function FormSheet(props: FormSheetProps) {
  const { submit, onSubmit, busy, busyText, error, disabled, danger, cancel, foot, children, ...sheet } = props;
  const styles = useStyles();
  const unread = isUnread(sheet.load);
  const off = disabled || unread;
  const ending = (
    <>
      {foot && !unread ? <LockableFields locked={busy}>{foot}</LockableFields> : null}
      <FieldError text={error} />
      <View style={styles.buttons}>
        <PrimaryButton
          title={cancel ?? 'Отмена'}
          variant="secondary"
          disabled={busy}
          onPress={sheet.onClose}
          style={styles.button}
        />
        <PrimaryButton
          title={submit}
          variant={danger ? 'danger' : 'primary'}
          loading={busy}
          loadingText={busyText ?? 'Сохраняю…'}
          disabled={off}
          onPress={onSubmit}
          style={[styles.button, submit.length > 25 && styles.long]}
        />
      </View>
    </>
  );
  return (
    <Sheet {...sheet} scroll foot={ending} locked={busy} onEnter={enterSends && !busy && !off ? onSubmit : undefined}>
      <LockableFields locked={busy} style={styles.fields}>
        {children}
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
