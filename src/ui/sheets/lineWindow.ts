/** A line to draw, or the room of those that aren't drawn, from the one at `index` on. */
interface Stretch {
  index: number;
  room?: number;
}

interface Sight {
  /** From the top of the first line. */
  from: number;
  to: number;
  /** The index of the line that is typed into, or -1. */
  focused: number;
  gap: number;
}

/** The lines in sight are drawn, and the focused one with the two that Tab leads to; the others only keep their room. */
export function lineWindow(heights: readonly number[], { from, to, focused, gap }: Sight) {
  const stretches: Stretch[] = [];
  let top = 0;
  for (const [index, height] of heights.entries()) {
    const last = stretches.at(-1);
    if ((top <= to && top + height >= from) || (focused >= 0 && Math.abs(index - focused) <= 1)) {
      stretches.push({ index });
    } else if (last?.room === undefined) stretches.push({ index, room: height });
    else last.room += gap + height;
    top += height + gap;
  }
  return stretches;
}
