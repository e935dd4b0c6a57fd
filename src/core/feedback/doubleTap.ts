/** Between two halves of a double tap lie up to 300 ms, as Android counts it, and what a busy device adds. */
export const DOUBLE_TAP_MS = 350;

/** A change waits longer where another was made: the next step comes up there, under a slow or an impatient finger. */
export const NEXT_STEP_MS = 600;

/** As far as a gloved finger strays between the two halves; the next control's middle is 44 points away. */
export const DOUBLE_TAP_REACH = 30;

/**
 * How a control takes quick taps. "free": each one counts, since it only chooses, turns or takes the focus. "once": it
 * leads on or turns over, so it may follow another tap at once, but not its own. A control that says nothing makes a
 * "change": it sends, takes away, closes or answers, and is never pressed by the second half of a double tap.
 */
export type TapKind = 'free' | 'once' | 'change';

export interface Touch {
  x: number;
  y: number;
  at: number;
}

const NOTHING: readonly TapKind[] = [];
const FREE: readonly TapKind[] = ['free'];
const ALL_BUT_CHANGES: readonly TapKind[] = ['free', 'once'];

/** The last taps, each with what may follow it at its place, and how long a change waits there. */
let taps: (Touch & { next: readonly TapKind[]; rest: number })[] = [];

/** Whether a touch is the second half of a double tap, and would do what nobody meant. */
export function isDropped({ x, y, at }: Touch, kind: TapKind): boolean {
  taps = taps.filter((tap) => at - tap.at < NEXT_STEP_MS);
  const tooEarly = taps.filter(
    (tap) =>
      at - tap.at < (kind === 'change' ? tap.rest : DOUBLE_TAP_MS) &&
      Math.abs(x - tap.x) <= DOUBLE_TAP_REACH &&
      Math.abs(y - tap.y) <= DOUBLE_TAP_REACH &&
      !tap.next.includes(kind),
  );
  // Whoever taps on impatiently changes nothing until the finger has rested.
  if (kind === 'change') for (const tap of tooEarly) tap.at = at;
  return tooEarly.length > 0;
}

/** Until something opens, whatever stands at that place may have moved up under the finger. */
export function keepTap(touch: Touch, kind: TapKind) {
  const next = kind === 'free' ? ALL_BUT_CHANGES : NOTHING;
  taps.push(Object.assign(touch, { next, rest: kind === 'change' ? NEXT_STEP_MS : DOUBLE_TAP_MS }));
}

const follow = (next: readonly TapKind[]) => {
  for (const tap of taps) Object.assign(tap, { next, rest: DOUBLE_TAP_MS });
};

/** A sheet or a screen has opened: its fields may be used at once, but one double tap doesn't lead two steps on. */
export const noteOpened = () => follow(FREE);

/** A sheet has closed: nobody has aimed at what lay under it. */
export const noteClosed = () => follow(NOTHING);
