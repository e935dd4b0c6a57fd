import type { PropsWithChildren } from 'react';
import { type GestureResponderEvent, type HostInstance, View } from 'react-native';
import { isDropped, keepTap, type TapKind } from './doubleTap';

const KINDS: Record<string, TapKind | undefined> = { 'tap-free': 'free', 'tap-once': 'once' };

/** Goes into the `Pressable` of a control that changes nothing by itself: a chip, an arrow, a field that opens a list. */
export const tapsFreely = { nativeID: 'tap-free' };

/** The same for one that opens a record or a screen, folds or ticks: a double tap on it counts once. */
export const tapsOnce = { nativeID: 'tap-once' };

function kindOf(element: HostInstance): TapKind {
  if (element.tagName.endsWith('TextInput')) return 'free';
  for (let around: typeof element.parentElement = element; around; around = around.parentElement) {
    const kind = KINDS[around.id];
    if (kind) return kind;
  }
  return 'change';
}

let isSecond = false;

const touchOf = ({ nativeEvent: { pageX, pageY, timestamp } }: GestureResponderEvent) => ({
  x: pageX,
  y: pageY,
  at: timestamp,
});

/** The guard doesn't take the touch for itself: then no list could scroll. */
function dropSecondTap(event: GestureResponderEvent) {
  isSecond = isDropped(touchOf(event), kindOf(event.target));
  if (isSecond) event.stopPropagation();
  return false;
}

/**
 * Drops the second half of a double tap if it would change something. Sheets and questions are windows of their own,
 * but their touches pass through here as well, and they cover the same screen.
 */
export function TapGuard({ children }: PropsWithChildren) {
  return (
    <View
      style={{ flex: 1 }}
      onStartShouldSetResponderCapture={dropSecondTap}
      onTouchEndCapture={(event) => {
        if (!isSecond) keepTap(touchOf(event), kindOf(event.target));
      }}
    >
      {children}
    </View>
  );
}
