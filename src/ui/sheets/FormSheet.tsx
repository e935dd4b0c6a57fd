import type { PropsWithChildren } from 'react';
import { ScrollView, View } from 'react-native';
import { enterSends } from '@/core/screen/keyboard';
import { LockableFields } from '@/core/screen/LockableFields';
import { createStyles } from '@/core/theme/theme';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FieldError } from '@/ui/fields/FieldError';
import { Sheet } from './Sheet';

interface FormSheetProps extends PropsWithChildren {
  title: string;
  /** Caption of the main button. */
  submit: string;
  onSubmit: () => unknown;
  onClose: () => void;
  /** While it sends, the sheet stays and takes no presses. */
  busy: boolean;
  busyText?: string;
  /** The red line above the buttons. */
  error?: string;
  disabled?: boolean;
  danger?: boolean;
  cancel?: string;
}

/** The bottom sheet of every form: fields, what is wrong, the main button and the way out. */
export function FormSheet(props: FormSheetProps) {
  const { title, submit, onSubmit, onClose, busy, busyText = 'Сохраняю…', error, disabled, danger, children } = props;
  const styles = useStyles();
  const takesEnter = enterSends && !busy && !disabled;
  return (
    <Sheet title={title} onClose={onClose} locked={busy} onEnter={takesEnter ? onSubmit : undefined}>
      <ScrollView style={styles.scroller} keyboardShouldPersistTaps="handled">
        <LockableFields locked={busy} style={styles.fields}>
          {children}
        </LockableFields>
      </ScrollView>
      <FieldError text={error} />
      <View style={styles.buttons}>
        <PrimaryButton
          title={props.cancel ?? 'Отмена'}
          variant="secondary"
          disabled={busy}
          onPress={onClose}
          style={styles.button}
        />
        <PrimaryButton
          title={submit}
          variant={danger ? 'danger' : 'primary'}
          loading={busy}
          loadingText={busyText}
          disabled={disabled}
          onPress={onSubmit}
          style={styles.button}
        />
      </View>
    </Sheet>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  // Room for the ring around a focused field.
  scroller: { flexGrow: 0, flexShrink: 1, marginHorizontal: -4 },
  fields: { gap: sizes.gap, paddingHorizontal: 4, paddingBottom: 4 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 10, marginTop: 12 },
  button: { flexGrow: 1, flexBasis: 130 },
}));
