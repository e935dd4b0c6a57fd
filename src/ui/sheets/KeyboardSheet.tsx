import type { PropsWithChildren } from 'react';
import { KeyboardAvoidingView } from '@/core/screen/keyboard';

/** Fills a modal and stacks its children at the bottom, above the on-screen keyboard. */
export const KeyboardSheet = ({ children }: PropsWithChildren) => (
  <KeyboardAvoidingView behavior="padding" style={{ flex: 1, justifyContent: 'flex-end' }}>
    {children}
  </KeyboardAvoidingView>
);
