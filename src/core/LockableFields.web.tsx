import { useEffect, useLayoutEffect, useRef } from 'react';
import { View } from 'react-native';
import type { LockableFieldsProps } from './LockableFields';

// Not the question mark that explains a field.
const FIELD = 'input, textarea, button:not([aria-label^="Справка"])';

export function LockableFields({ locked, style, children }: LockableFieldsProps) {
  const fields = useRef<View>(null);
  useLayoutEffect(() => {
    const element: unknown = fields.current;
    if (!locked || !(element instanceof HTMLElement)) return;
    const typedIn = document.activeElement;
    element.inert = true;
    return () => {
      element.inert = false;
      // After a refusal one types on where one was.
      if (typedIn instanceof HTMLElement && element.contains(typedIn)) typedIn.focus();
    };
  }, [locked]);
  // A browser would give the focus to the scrolling box around a long form, or to "cancel" while the fields load.
  const begun = useRef(false);
  useEffect(() => {
    const element: unknown = fields.current;
    if (begun.current || !(element instanceof HTMLElement)) return;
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
