import type { PropsWithChildren } from 'react';
import { type GestureResponderEvent, type HostInstance, View } from 'react-native';
import { isDropped, keepTap, type TapKind, type Touch } from './doubleTap';

const KINDS: Record<string, TapKind | undefined> = { 'tap-free': 'free', 'tap-once': 'once' };

/** Goes into the `Pressable` of a control that changes nothing by itself: a chip, an arrow, a field that opens a list. */
export const tapsFreely = { nativeID: 'tap-free' };

/** The same for one that opens a record or a screen, folds or ticks: a double tap on it counts once. */
export const tapsOnce = { nativeID: 'tap-once' };

function kindOf(element: HostInstance): TapKind {
  if (element.tagName.endsWith('TextInput')) return 'field';
  for (let around: typeof element.parentElement = element; around; around = around.parentElement) {
    const kind = KINDS[around.id];
    if (kind) return kind;
  }
  return 'change';
}

/** The touch under way, unless it is dropped. */
let touch: Touch | undefined;

/** The guard doesn't take the touch for itself: then no list could scroll. */
function dropSecondTap(event: GestureResponderEvent) {
  const { pageX, pageY, timestamp } = event.nativeEvent;
  touch = { x: pageX, y: pageY, at: timestamp };
  if (isDropped(touch, kindOf(event.target))) {
    touch = undefined;
    event.stopPropagation();
  }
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
        if (touch) keepTap(touch, kindOf(event.target));
      }}
    >
      {children}
    </View>
  );
}
