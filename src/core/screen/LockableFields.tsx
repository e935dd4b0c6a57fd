import { type PropsWithChildren, useEffect } from 'react';
import { Keyboard, type StyleProp, View, type ViewStyle } from 'react-native';

export interface LockableFieldsProps extends PropsWithChildren {
  locked: boolean;
  /** In a browser the first field takes the focus. Not for fields in a list's row, which is drawn as it scrolls by. */
  takesFocus?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Fields that take nothing while they are sent: what is changed then would be missing from what is sent. */
export function LockableFields({ locked, style, children }: LockableFieldsProps) {
  useEffect(() => {
    if (locked) Keyboard.dismiss();
  }, [locked]);
  return (
    <View aria-hidden={locked} style={[style, locked && { pointerEvents: 'none' }]}>
      {children}
    </View>
  );
}
