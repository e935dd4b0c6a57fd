import { createContext, type PropsWithChildren, useContext, useEffect, useId, useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { KeyboardAvoidingView, useKeyShield } from '@/core/screen/keyboard';
import { createStyles, useTheme } from '@/core/theme/theme';

export type ToastKind = 'success' | 'error' | 'info';

const SHOWN_MS = 3500;
/** As long as the second half of a double press may take. */
const SHIELD_MS = 300;
/** The phone's bottom bar and a gap above it. */
const ABOVE_BAR = 76;

interface ShownToast {
  id: number;
  text: string;
  kind: ToastKind;
}

interface Toasts {
  shown: ShownToast[];
  show: (text: string, kind?: ToastKind) => void;
  dismiss: (id: number) => void;
  /** The open modals that can draw the toasts, the topmost last. */
  layers: string[];
  enter: (layer: string) => () => void;
  /** A modal has just opened or closed: the second half of a double press must not reach what came up. */
  shielded: boolean;
}

const ToastContext = createContext<Toasts>({
  shown: [],
  show: () => {},
  dismiss: () => {},
  layers: [],
  enter: () => () => {},
  shielded: false,
});

/** Gives `toast(text, kind)`. */
export const useToast = () => useContext(ToastContext).show;

export function ToastProvider({ children }: PropsWithChildren) {
  const [shown, setShown] = useState<ShownToast[]>([]);
  const [layers, setLayers] = useState<string[]>([]);
  const [changes, setChanges] = useState(0);
  const [timers] = useState(() => new Set<ReturnType<typeof setTimeout>>());
  useEffect(() => () => timers.forEach(clearTimeout), [timers]);
  const later = (ms: number, run: () => void) => {
    const timer = setTimeout(() => {
      timers.delete(timer);
      run();
    }, ms);
    timers.add(timer);
  };
  const shield = () => {
    setChanges((count) => count + 1);
    later(SHIELD_MS, () => setChanges((count) => count - 1));
  };
  const remove = (id: number) => setShown((toasts) => toasts.filter((toast) => toast.id !== id));
  // Held in state so that they stay the same over all drawings.
  const [{ show, dismiss, enter }] = useState(() => ({
    show: (text: string, kind: ToastKind = 'info') => {
      const id = Date.now() + Math.random();
      setShown((toasts) => [...toasts, { id, text, kind }]);
      later(SHOWN_MS, () => remove(id));
    },
    dismiss: (id: number) => {
      shield();
      remove(id);
    },
    enter: (layer: string) => {
      shield();
      setLayers((all) => [...all, layer]);
      return () => {
        shield();
        setLayers((all) => all.filter((other) => other !== layer));
      };
    },
  }));
  useKeyShield(changes > 0);
  return (
    <ToastContext value={{ shown, show, dismiss, layers, enter, shielded: changes > 0 }}>
      {children}
      {layers.length === 0 && <ToastStack />}
    </ToastContext>
  );
}

/** A modal covers everything outside it, so each one holds a layer of its own; the topmost draws the toasts. */
export function ToastLayer() {
  const { layers, enter } = useContext(ToastContext);
  const id = useId();
  useEffect(() => enter(id), [enter, id]);
  return layers.at(-1) === id ? <ToastStack atTop /> : null;
}

/** Over a sheet the toasts stand at the top, far from its buttons. A tap takes one away and reaches nothing under it. */
function ToastStack({ atTop = false }) {
  const { shown, dismiss, shielded } = useContext(ToastContext);
  const { colors } = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  const styles = useStyles();
  const background = { success: '#2E7D32', error: colors.danger, info: colors.primary };
  const place = atTop ? { marginTop: top + 8, marginBottom: 'auto' as const } : { marginBottom: bottom + ABOVE_BAR };
  return (
    <>
      {shielded && <View style={styles.shield} />}
      <View style={styles.over}>
        <KeyboardAvoidingView behavior="padding" style={styles.aboveKeyboard}>
          <View style={[styles.stack, place]} aria-live="polite">
            {shown.map(({ id, text, kind }) => (
              <Pressable
                key={id}
                style={[styles.toast, { backgroundColor: background[kind] }]}
                role="alert"
                tabIndex={-1}
                onPress={() => dismiss(id)}
              >
                <Text style={styles.text}>{text}</Text>
              </Pressable>
            ))}
          </View>
        </KeyboardAvoidingView>
      </View>
    </>
  );
}

const useStyles = createStyles(() => ({
  shield: { position: 'absolute', inset: 0, zIndex: 2 },
  over: { position: 'absolute', inset: 0, pointerEvents: 'box-none' },
  aboveKeyboard: { flex: 1, justifyContent: 'flex-end', pointerEvents: 'box-none' },
  stack: { alignItems: 'center', gap: 8, pointerEvents: 'box-none' },
  toast: { maxWidth: '90%', borderRadius: 10, paddingHorizontal: 16, paddingVertical: 10 },
  text: { color: '#ffffff', fontSize: 14 },
}));
