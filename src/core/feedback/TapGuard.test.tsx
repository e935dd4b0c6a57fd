import { render, screen } from '@testing-library/react-native';
import { View } from 'react-native';
import { allowNextTap, TapGuard } from './TapGuard';

let clock = 0;

/** A touch as the phone reports it; answers whether it reaches the control under it. */
function tap(afterMs: number, pageY: number, onPress = () => {}) {
  clock += afterMs;
  const guard = screen.UNSAFE_getByType(View).props;
  const event = { target: {}, nativeEvent: { pageX: 100, pageY, timestamp: clock }, stopPropagation: jest.fn() };
  // On Android a responder takes the touch from every list inside it.
  expect(guard.onStartShouldSetResponderCapture(event)).toBe(false);
  const isTaken = event.stopPropagation.mock.calls.length > 0;
  if (!isTaken) onPress();
  guard.onTouchEndCapture(event);
  return !isTaken;
}

test.each<[string, [afterMs: number, y: number][], boolean[], (() => void)?]>([
  ['a little astray', [[250, 115]], [false]],
  ['on the next row', [[100, 144]], [true]],
  ['after half a second', [[500, 100]], [true]],
  [
    'again and again',
    [
      [300, 100],
      [300, 100],
    ],
    [false, true],
  ],
  [
    'after one elsewhere',
    [
      [100, 300],
      [100, 100],
    ],
    [true, false],
  ],
  [
    'on a quick control',
    [
      [100, 100],
      [100, 100],
    ],
    [true, true],
    allowNextTap,
  ],
])('a further tap %s', (_, taps, reached, onPress = () => {}) => {
  render(<TapGuard />);
  expect(tap(5000, 100, onPress)).toBe(true);
  expect(taps.map(([afterMs, y]) => tap(afterMs, y, onPress))).toEqual(reached);
});
