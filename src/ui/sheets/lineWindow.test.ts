/*
 * Flattens each result of `lineWindow` to a string, where a bare number is a drawn line and
 * brackets hold the room kept.
 */
import { lineWindow } from './lineWindow';

// The lines begin at 0, 110, 320, 430, 540, 650 and 760.
const HEIGHTS = [100, 200, 100, 100, 100, 100, 100];

// `[310]` is 100 + 10 + 200: a room counts the gaps inside its run, not the one after it.
test.each([
  [-500, 300, -1, '0 1 [540]'],
  [330, 440, -1, '[310] 2 3 [320]'],
  [700, 2000, 2, '[100] 1 2 3 [100] 5 6'],
  [-900, -100, -1, '[860]'],
])('from %d to %d, with the focus in line %d: %s', (from, to, focused, drawn) => {
  const stretches = lineWindow(HEIGHTS, { from, to, focused, gap: 10 });
  expect(stretches.map(({ index, room }) => (room ? `[${room}]` : index)).join(' ')).toBe(drawn);
});
