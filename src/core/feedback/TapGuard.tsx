import type { PropsWithChildren } from 'react';
import { type GestureResponderEvent, TextInput, View } from 'react-native';
import { DOUBLE_TAP_MS, DOUBLE_TAP_REACH } from './doubleTap';

let taps: { x: number; y: number; at: number }[] = [];
/** Whether the touch under way guards its place once it ends. */
let guards = false;

/** Called in the press of a control that is meant to be tapped again and again, such as a calendar's arrow. */
export function allowNextTap() {
  guards = false;
}

/** No control is asked whether it wants a second tap. The guard doesn't take it either: then no list could scroll. */
function dropSecondTap(event: GestureResponderEvent) {
  const { pageX, pageY, timestamp } = event.nativeEvent;
  taps = taps.filter(({ at }) => timestamp - at < DOUBLE_TAP_MS);
  guards = !taps.some(({ x, y }) => Math.abs(pageX - x) <= DOUBLE_TAP_REACH && Math.abs(pageY - y) <= DOUBLE_TAP_REACH);
  if (!guards) event.stopPropagation();
  return false;
}

function keepTap({ target, nativeEvent: { pageX, pageY, timestamp } }: GestureResponderEvent) {
  // In a field a double tap selects a word.
  const isTyping = target === TextInput.State.currentlyFocusedInput();
  if (guards && !isTyping) taps.push({ x: pageX, y: pageY, at: timestamp });
}

/**
 * Drops the second half of every double tap, whatever stands under the finger by then. Sheets and questions
 * are windows of their own, but their touches pass through here as well, and they cover the same screen.
 */
export function TapGuard({ children }: PropsWithChildren) {
  return (
    <View style={{ flex: 1 }} onStartShouldSetResponderCapture={dropSecondTap} onTouchEndCapture={keepTap}>
      {children}
    </View>
  );
}
