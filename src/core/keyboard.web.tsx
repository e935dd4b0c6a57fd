import type { PropsWithChildren } from 'react';
import { ScrollView, type ScrollViewProps, View, type ViewProps } from 'react-native';

// A browser makes room for the keyboard itself; so the phone's means, a quarter of the app's size, stay out of it.

export const KeyboardProvider = ({ children }: PropsWithChildren) => children;

export const KeyboardAwareScrollView = ({ bottomOffset: _, ...props }: ScrollViewProps & { bottomOffset?: number }) => (
  <ScrollView {...props} />
);

interface AvoidingProps extends ViewProps {
  behavior?: string;
  automaticOffset?: boolean;
}

export const KeyboardAvoidingView = ({ behavior: _, automaticOffset: __, ...props }: AvoidingProps) => (
  <View {...props} />
);
