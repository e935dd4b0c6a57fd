import type { PropsWithChildren } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { KeyboardAvoidingView } from '@/core/screen/keyboard';

/** Fills a modal and stacks its children at the bottom or in the middle, clear of the keyboard and of bars at a side. */
export function KeyboardSheet({ centred, children }: PropsWithChildren<{ centred?: boolean }>) {
  const { left, right } = useSafeAreaInsets();
  return (
    <KeyboardAvoidingView
      behavior="padding"
      style={{ flex: 1, justifyContent: centred ? 'center' : 'flex-end', paddingLeft: left, paddingRight: right }}
    >
      {children}
    </KeyboardAvoidingView>
  );
}
