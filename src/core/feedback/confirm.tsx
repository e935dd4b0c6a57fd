/*
 * Lets any component below the provider ask a yes-or-no question and await the answer as a
 * promise. The provider holds one question at a time: its options in state, to draw the dialog,
 * and the promise's resolver in a ref. Buttons, the layer's own way of closing and the end of the
 * sign-in all lead to the same closing function, which settles the promise and takes the dialog
 * away.
 */
import { createContext, type PropsWithChildren, useContext, useEffect, useRef, useState } from 'react';
import { Pressable, ScrollView, Text, View } from 'react-native';
import { onSignInEnded } from '@/core/server/renewal';
import { unbroken } from '@/core/text/format';
import { createStyles } from '@/core/theme/theme';
import { Layer } from './Layer';

export interface ConfirmOptions {
  title: string;
  message?: string;
  confirmText?: string;
  cancelText?: string;
  destructive?: boolean;
}

type Confirm = (options: ConfirmOptions) => Promise<boolean>;

/**
 * Without a provider above, a question is never drawn and is answered no at once, so nothing gets
 * confirmed by accident.
 */
const ConfirmContext = createContext<Confirm>(() => Promise.resolve(false));

/** Gives `confirm(options)`, which answers yes or no. */
export const useConfirm = () => useContext(ConfirmContext);

export function ConfirmProvider({ children }: PropsWithChildren) {
  const [open, setOpen] = useState<ConfirmOptions>();
  // A question that follows at once is a dialog of its own, or a double press would answer both.
  const [turn, setTurn] = useState(0);
  // Set exactly while a question is open. A ref, because two questions asked in one event must see
  // each other before the next render, which state wouldn't allow.
  const answer = useRef<(yes: boolean) => void>(undefined);

  // Made once and kept, so the context value stays the same and opening a dialog doesn't redraw
  // everyone who uses it. It may touch only the ref and the setters, since other values would stay
  // those of the first render.
  const [confirm] = useState(() => (options: ConfirmOptions) => {
    // A later question takes the place of an open one, which is answered no.
    answer.current?.(false);
    setOpen(options);
    setTurn((count) => count + 1);
    return new Promise<boolean>((resolve) => {
      answer.current = resolve;
    });
  });

  const [close] = useState(() => (yes: boolean) => {
    // Whoever asked goes on only after this function has run to its end, as promise callbacks wait
    // for that. A question asked in reply therefore isn't wiped by the `setOpen(undefined)` below.
    answer.current?.(yes);
    answer.current = undefined;
    setOpen(undefined);
  });
  // The question goes with the screen that asked it.
  useEffect(() => onSignInEnded(() => close(false)), [close]);

  return (
    <ConfirmContext value={confirm}>
      {children}
      {open && <ConfirmDialog key={turn} {...open} onAnswer={close} />}
    </ConfirmContext>
  );
}

/**
 * Closing the layer in any way but by its buttons counts as no. `destructive` changes only the
 * colour of the confirming button, not what it answers.
 */
function ConfirmDialog(props: ConfirmOptions & { onAnswer: (yes: boolean) => void }) {
  const { title, message, confirmText = 'Да', cancelText = 'Отмена', destructive = false, onAnswer } = props;
  const styles = useStyles();
  return (
    <Layer label={title} animation="fade" onClose={() => onAnswer(false)}>
      <View style={styles.backdrop}>
        <View style={styles.box} accessibilityRole="alert" accessibilityLabel={title}>
          <Text style={styles.title} numberOfLines={4}>
            {title}
          </Text>
          {message ? (
            <ScrollView style={styles.message}>
              <Text style={styles.messageText}>{unbroken(message)}</Text>
            </ScrollView>
          ) : null}
          <View style={styles.buttons}>
            <Pressable style={[styles.button, styles.cancel]} role="button" onPress={() => onAnswer(false)}>
              <Text style={styles.cancelText}>{cancelText}</Text>
            </Pressable>
            <Pressable
              style={[styles.button, destructive ? styles.destructive : styles.confirm]}
              role="button"
              onPress={() => onAnswer(true)}
            >
              <Text style={styles.confirmText}>{confirmText}</Text>
            </Pressable>
          </View>
        </View>
      </View>
    </Layer>
  );
}

/**
 * The message is the part that shrinks and scrolls when the box reaches the full height; with
 * `flexGrow: 0` a short one doesn't stretch it.
 */
const useStyles = createStyles(({ colors, sizes }) => ({
  backdrop: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 24,
    backgroundColor: 'rgba(0, 0, 0, 0.45)',
  },
  // However long a name in the question is, the buttons stay in sight.
  box: { width: '100%', maxWidth: 420, maxHeight: '100%', borderRadius: 16, padding: 20, backgroundColor: colors.card },
  title: { fontSize: 17, fontWeight: '700', color: colors.text },
  message: { flexGrow: 0, flexShrink: 1, marginTop: 8 },
  messageText: { fontSize: 14, color: colors.textSecondary },
  buttons: { marginTop: 20, flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', gap: 10 },
  button: {
    minHeight: sizes.touchTarget,
    minWidth: 104,
    paddingHorizontal: 16,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: sizes.radiusSm,
  },
  cancel: { backgroundColor: colors.bgSecondary },
  confirm: { backgroundColor: colors.button },
  destructive: { backgroundColor: colors.danger },
  cancelText: { fontSize: 15, fontWeight: '600', color: colors.text },
  confirmText: { fontSize: 15, fontWeight: '600', color: '#ffffff' },
}));
