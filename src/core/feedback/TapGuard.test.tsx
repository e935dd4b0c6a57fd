/*
 * Plays sequences of taps to the phone's guard and checks which of them reach their control. The
 * touches are made by hand, and both their timestamps and `performance.now()` follow the variable
 * `clock`, so every gap is exact. The guard keeps its taps in module state that outlives a test;
 * each test therefore moves the clock on by 5000 ms before it taps, and older taps no longer
 * count.
 */
import { render, screen } from '@testing-library/react-native';
import { View } from 'react-native';
import { useLocks } from '@/core/screen/locks';
import { noteClosed, noteOpened } from './doubleTap';
import { TapGuard, tapsFreely, tapsOnce } from './TapGuard';

/**
 * Runs on from test to test: set back to 0, it would put earlier taps into the guard's future,
 * where they would still count.
 */
let clock = 0;

beforeEach(() => {
  jest.useFakeTimers();
  // Comes after the fake timers, which bring a `performance.now()` of their own.
  jest.spyOn(performance, 'now').mockImplementation(() => clock);
});
afterEach(() => {
  jest.restoreAllMocks();
  jest.useRealTimers();
});

/** What a touch meets: an icon or a text inside its control. */
const inside = (control: { nativeID?: string }) => ({
  id: '',
  tagName: 'RN:Paragraph',
  parentElement: { id: control.nativeID ?? '', parentElement: null },
});
const FREE = inside(tapsFreely);
const ONCE = inside(tapsOnce);
const CHANGE = inside({});
/**
 * The tag alone decides here, before the parents are searched for a mark.
 */
const FIELD = { ...CHANGE, tagName: 'RN:TextInput' };

interface Tap {
  on?: typeof FREE;
  after?: number;
  y?: number;
  /** What the press brings about. */
  then?: () => void;
  /** How long the phone is busy with it. */
  busy?: number;
}

/** A touch as the phone reports it; answers whether it reaches the control under it. */
function tap({ on = CHANGE, after = 100, y = 100, then, busy = 0 }: Tap) {
  clock += after;
  const guard = screen.UNSAFE_getByType(View).props;
  const event = { target: on, nativeEvent: { pageX: 100, pageY: y, timestamp: clock }, stopPropagation: jest.fn() };
  // On Android a responder takes the touch from every list inside it.
  expect(guard.onStartShouldSetResponderCapture(event)).toBe(false);
  const isTaken = event.stopPropagation.mock.calls.length > 0;
  guard.onTouchEndCapture(event);
  if (!isTaken) then?.();
  // The guard's timeout, run next, reads the clock after the busy time, and so notes when the
  // press had been carried out.
  clock += busy;
  jest.runAllTimers();
  return !isTaken;
}

// Each row has a name, the taps, and whether each gets through. On the busy phone the second tap
// comes 400 + 300 = 700 ms after the first, yet only 300 ms after its press was carried out; that
// is less than 350, so it is dropped.
test.each<[string, Tap[], boolean[]]>([
  ['a step, and what takes its place', [{}, { y: 115 }], [true, false]],
  ['a slow double tap', [{}, { after: 500 }], [true, false]],
  ['two steps, one after the other', [{}, { after: 600 }], [true, true]],
  [
    'row after row by a finger that stays down',
    [{ busy: 150 }, { after: 550, busy: 150 }, { after: 550 }],
    [true, true, true],
  ],
  ['the buttons of two rows', [{}, { y: 144 }], [true, true]],
  [
    'impatient taps, and one after a rest',
    [{}, { after: 450 }, { after: 450 }, { after: 600 }],
    [true, false, false, true],
  ],
  [
    'a tap on the step while it is off, and one on the next',
    [{}, { after: 1900 }, { after: 450 }],
    [true, true, false],
  ],
  ['a slow double tap on a busy phone', [{ busy: 400 }, { after: 300 }], [true, false]],
  ['a tap elsewhere between', [{}, { y: 300 }, {}], [true, true, false]],
  ['a sheet, its way out, and the sheet again', [{}, { y: 300, after: 200 }, { after: 200 }], [true, true, true]],
  ['a deleted row, and one that moves up', [{}, { on: ONCE }], [true, false]],
  ['chips that move under the finger', [{ on: FREE }, { on: FREE }, { on: FREE }], [true, true, true]],
  ['a chip, then a step or a record', [{ on: FREE }, {}, { on: ONCE }], [true, false, true]],
  ['a name in a list, then slowly what the list had covered', [{ on: FREE }, { after: 500 }], [true, false]],
  ['a record, opened twice', [{ on: ONCE }, { on: ONCE }], [true, false]],
  ['a form, then its first field', [{ then: noteOpened }, { on: FIELD }], [true, true]],
  ['a question, then its answer', [{ then: noteOpened }, { after: 500 }, { after: 600 }], [true, false, true]],
  ['a record, then one on its screen', [{ on: ONCE, then: noteOpened }, { on: ONCE }], [true, false]],
  [
    'a choice, a name in its list that nobody has read yet, one that was read, and what the list had covered',
    [{ on: FREE, then: noteOpened }, { on: FREE }, { on: FREE, after: 350, then: noteClosed }, { on: FREE }],
    [true, false, true, false],
  ],
])('%s', (_, taps, reached) => {
  render(<TapGuard />);
  clock += 5000;
  expect(taps.map(tap)).toEqual(reached);
});

test.each<[string, typeof FREE, number[]]>([
  ['a step, a save or a deletion', CHANGE, [3, 3, 3]],
  ['a tick', ONCE, [17, 23, 19]],
  ['an arrow', FREE, [34, 23, 19]],
])('%s under a finger that taps for ten seconds without a rest', (_, on, reached) => {
  render(<TapGuard />);
  // At a gap of 300 ms there are 34 taps. A change gets through at 0, 4200 and 8400 ms, the first
  // taps past each 4000 ms limit, which makes 3; a tick loses every second tap and keeps 17.
  const counts = [300, 450, 550].map((after) => {
    clock += 5000;
    return Array.from({ length: Math.ceil(10_000 / after) }, () => tap({ on, after })).filter(Boolean).length;
  });
  expect(counts).toEqual(reached);
});

test('eight impatient taps change nothing more, counted from a late reply', () => {
  render(<TapGuard />);
  clock += 5000;
  expect(tap({ then: () => useLocks.setState({ 'entry-1': true }) })).toBe(true);
  const tapOn = () => Array.from({ length: 8 }, () => tap({ after: 450 }));
  expect(tapOn()).not.toContain(true);
  // The reply comes 3600 ms after the tap and starts the 4000 ms anew; without that, the next tap,
  // at 4050 ms, would get through.
  useLocks.setState({}, true);
  expect(tapOn()).not.toContain(true);
});
