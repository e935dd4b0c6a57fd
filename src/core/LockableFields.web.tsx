import { useLayoutEffect, useRef } from 'react';
import { View } from 'react-native';
import type { LockableFieldsProps } from './LockableFields';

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
  return (
    <View ref={fields} style={style}>
      {children}
    </View>
  );
}
