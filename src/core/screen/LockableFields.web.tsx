import { useEffect, useLayoutEffect, useRef } from 'react';
import { View } from 'react-native';
import type { LockableFieldsProps } from './LockableFields';

// Not the question mark that explains a field.
const FIELD = 'input, textarea, button:not([aria-label^="Справка"])';

export function LockableFields({ locked, takesFocus = true, style, children }: LockableFieldsProps) {
  const fields = useRef<View>(null);
  // A browser takes the focus off a button that is switched off, so by the time of the lock it is gone.
  const last = useRef<EventTarget>(null);
  useEffect(() => {
    const keep = ({ target }: FocusEvent) => {
      last.current = target;
    };
    document.addEventListener('focusin', keep);
    return () => document.removeEventListener('focusin', keep);
  }, []);
  useLayoutEffect(() => {
    const element: unknown = fields.current;
    if (!locked || !(element instanceof HTMLElement)) return;
    const before = last.current;
    element.inert = true;
    return () => {
      element.inert = false;
      // After a refusal one goes on where one was. The main button takes the focus only when it is drawn anew.
      setTimeout(() => {
        if (before instanceof HTMLElement && document.activeElement === document.body) before.focus();
      });
    };
  }, [locked]);
  // A browser would give the focus to the scrolling box around a long form, or to "cancel" while the fields load.
  const begun = useRef(false);
  useEffect(() => {
    const element: unknown = fields.current;
    if (!takesFocus || begun.current || !(element instanceof HTMLElement)) return;
    const first = element.querySelector<HTMLElement>(FIELD);
    if (!first) return;
    begun.current = true;
    setTimeout(() => first.focus());
  });
  return (
    <View ref={fields} style={style}>
      {children}
    </View>
  );
}
