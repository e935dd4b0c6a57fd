import type { PropsWithChildren } from 'react';
import { KeyboardAvoidingView } from '@/core/screen/keyboard';

/** Fills a modal and stacks its children at the bottom or in the middle, above the on-screen keyboard. */
export const KeyboardSheet = ({ centred, children }: PropsWithChildren<{ centred?: boolean }>) => (
  <KeyboardAvoidingView behavior="padding" style={{ flex: 1, justifyContent: centred ? 'center' : 'flex-end' }}>
    {children}
  </KeyboardAvoidingView>
);
