import { useLocks } from '@/core/screen/locks';

/** Between two halves of a double tap lie up to 300 ms, as Android counts it, and what a busy device adds. */
export const DOUBLE_TAP_MS = 350;

/** A change waits until a finger that stays there has rested so long: a slow or an impatient one takes no next step. */
export const REST_MS = 600;

/** Eight impatient taps take less. Whoever still taps by then has seen what came up, and would think the app frozen. */
const SEEN_MS = 4000;

/** As far as a gloved finger strays between the two halves; the next control's middle is 44 points away. */
export const DOUBLE_TAP_REACH = 30;

/**
 * How a control takes quick taps. "field": a tap only takes the focus. "free": each one counts, since it only chooses or
 * turns. "once": it leads on or turns over, so it may follow another tap at once, but not its own. A control that says
 * nothing makes a "change": it sends, takes away, closes or answers, and waits until the finger has rested.
 */
export type TapKind = 'field' | 'free' | 'once' | 'change';

export interface Touch {
  x: number;
  y: number;
  /** When the finger came down, by the clock of `performance.now()`, as both platforms tell it. */
  at: number;
}

const NOTHING: readonly TapKind[] = [];
const FIELDS: readonly TapKind[] = ['field'];
const ALL_BUT_CHANGES: readonly TapKind[] = ['field', 'free', 'once'];

/** The last taps, each with what may follow it at its place, and when its press had been carried out. */
let taps: (Touch & { next: readonly TapKind[]; done: number })[] = [];

/** When a change last began or ended: what it brings up comes with the reply. */
let changedAt = 0;
useLocks.subscribe(() => {
  changedAt = performance.now();
});

const isRestless = (tap: { at: number; done: number }, at: number) =>
  at - tap.at < REST_MS && at - Math.max(tap.done, changedAt) < SEEN_MS;

/** Whether a touch comes too soon after another at its place, and would do what nobody meant. */
export function isDropped({ x, y, at }: Touch, kind: TapKind): boolean {
  taps = taps.filter((tap) => at - Math.max(tap.at, tap.done) < REST_MS);
  const tooEarly = taps.filter(
    (tap) =>
      (at - tap.done < DOUBLE_TAP_MS || (kind === 'change' && tap === taps.at(-1) && isRestless(tap, at))) &&
      Math.abs(x - tap.x) <= DOUBLE_TAP_REACH &&
      Math.abs(y - tap.y) <= DOUBLE_TAP_REACH &&
      !tap.next.includes(kind),
  );
  // The finger hasn't rested yet.
  if (kind === 'change') for (const tap of tooEarly) tap.at = at;
  return tooEarly.length > 0;
}

/** Until something opens, whatever stands at that place may have moved up under the finger. */
export function keepTap(touch: Touch, kind: TapKind) {
  const tap = { ...touch, done: touch.at, next: kind === 'free' || kind === 'field' ? ALL_BUT_CHANGES : NOTHING };
  taps.push(tap);
  // Nobody can have aimed at what wasn't drawn before.
  setTimeout(() => {
    tap.done = performance.now();
  });
}

const follow = (next: readonly TapKind[]) => {
  for (const tap of taps) tap.next = next;
};

/** A sheet or a screen has opened: its fields take the focus at once, but a double tap chooses nothing in it unseen. */
export const noteOpened = () => follow(FIELDS);

/** A sheet has closed: nobody has aimed at what lay under it. */
export const noteClosed = () => follow(NOTHING);
