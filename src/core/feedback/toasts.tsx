import { createContext, type PropsWithChildren, useContext, useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { KeyboardAvoidingView } from '@/core/screen/keyboard';
import { createStyles, useTheme } from '@/core/theme/theme';
import { useIsLayerSeen } from './layers';

export type ToastKind = 'success' | 'error' | 'info';

const SHOWN_MS = 3500;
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
  /** The modals in sight, which can draw the toasts; the topmost has the highest number. */
  layers: number[];
  enter: (layer: number) => () => void;
}

const ToastContext = createContext<Toasts>({
  shown: [],
  show: () => {},
  layers: [],
  enter: () => () => {},
});

/** Gives `toast(text, kind)`. */
export const useToast = () => useContext(ToastContext).show;

export function ToastProvider({ children }: PropsWithChildren) {
  const [shown, setShown] = useState<ShownToast[]>([]);
  const [layers, setLayers] = useState<number[]>([]);
  const [timers] = useState(() => new Set<ReturnType<typeof setTimeout>>());
  useEffect(() => () => timers.forEach(clearTimeout), [timers]);
  const later = (ms: number, run: () => void) => {
    const timer = setTimeout(() => {
      timers.delete(timer);
      run();
    }, ms);
    timers.add(timer);
  };
  const remove = (id: number) => setShown((toasts) => toasts.filter((toast) => toast.id !== id));
  // Held in state so that they stay the same over all drawings.
  const [{ show, enter }] = useState(() => ({
    show: (text: string, kind: ToastKind = 'info') => {
      const id = Date.now() + Math.random();
      setShown((toasts) => [...toasts, { id, text, kind }]);
      later(SHOWN_MS, () => remove(id));
    },
    enter: (layer: number) => {
      setLayers((all) => [...all, layer]);
      return () => setLayers((all) => all.filter((other) => other !== layer));
    },
  }));
  return (
    <ToastContext value={{ shown, show, layers, enter }}>
      {children}
      {layers.length === 0 && <ToastStack />}
    </ToastContext>
  );
}

let layersOpened = 0;
const nextLayer = () => ++layersOpened;

/** A modal covers everything outside it, so each one holds a layer of its own; the topmost draws the toasts. */
export function ToastLayer() {
  const { layers, enter } = useContext(ToastContext);
  // Numbered once, so that layers which come back into sight together keep their order.
  const [layer] = useState(nextLayer);
  const isSeen = useIsLayerSeen();
  useEffect(() => (isSeen ? enter(layer) : undefined), [enter, layer, isSeen]);
  return Math.max(...layers) === layer ? <ToastStack atTop /> : null;
}

/** Over a sheet the toasts stand at the top, far from its buttons. They take no touches. */
function ToastStack({ atTop = false }) {
  const { shown } = useContext(ToastContext);
  const { colors } = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  const styles = useStyles();
  const background = { success: '#2E7D32', error: colors.danger, info: colors.primary };
  const place = atTop ? { marginTop: top + 8, marginBottom: 'auto' as const } : { marginBottom: bottom + ABOVE_BAR };
  return (
    <View style={styles.over}>
      <KeyboardAvoidingView behavior="padding" style={styles.aboveKeyboard}>
        <View style={[styles.stack, place]} aria-live="polite">
          {shown.map(({ id, text, kind }) => (
            <View key={id} style={[styles.toast, { backgroundColor: background[kind] }]} role="alert">
              <Text style={styles.text}>{text}</Text>
            </View>
          ))}
        </View>
      </KeyboardAvoidingView>
    </View>
  );
}

const useStyles = createStyles(() => ({
  over: { position: 'absolute', inset: 0, pointerEvents: 'none' },
  aboveKeyboard: { flex: 1, justifyContent: 'flex-end' },
  stack: { alignItems: 'center', gap: 8 },
  toast: { maxWidth: '90%', borderRadius: 10, paddingHorizontal: 16, paddingVertical: 10 },
  text: { color: '#ffffff', fontSize: 14 },
}));
