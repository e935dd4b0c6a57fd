import { type PropsWithChildren, useEffect } from 'react';
import { ScrollView, type ScrollViewProps, View, type ViewProps } from 'react-native';

// A browser makes room for the keyboard itself; so the phone's means, a quarter of the app's size, stay out of it.

export function KeyboardProvider({ children }: PropsWithChildren) {
  useEffect(() => {
    document.addEventListener('keydown', pressBySpace);
    return () => document.removeEventListener('keydown', pressBySpace);
  }, []);
  return children;
}

export const useIsKeyboardUp = () => false;

// An iPhone shows no comma beside the keys of "numeric".
export const NUMBER_KEYS = 'decimal-pad';

// react-native-web selects too late: what was typed by then is typed over.
export const SELECTS_ON_TAP = false;

export const enterSends = true;

/** Boxes and choices take the space bar as buttons do; react-native-web knows it for buttons alone. */
function pressBySpace(event: KeyboardEvent) {
  const { key, target } = event;
  if (key !== ' ' || !(target instanceof HTMLElement) || !target.matches('[role=checkbox], [role=radio]')) return;
  event.preventDefault();
  target.click();
}

export const KeyboardAwareScrollView = ({ bottomOffset: _, ...props }: ScrollViewProps & { bottomOffset?: number }) => (
  <ScrollView {...props} />
);

interface AvoidingProps extends ViewProps {
  behavior?: string;
  automaticOffset?: boolean;
  enabled?: boolean;
}

export const KeyboardAvoidingView = ({ behavior: _, automaticOffset: __, enabled: ___, ...props }: AvoidingProps) => (
  <View {...props} />
);
