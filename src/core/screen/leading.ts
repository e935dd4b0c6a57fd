type Step = () => void;

/** Set while the steps after a late reply are taken. */
let putOff: ((leave: Step) => void) | undefined;

/** Runs steps of a screen that the user has left: they open nothing, and their way out of it goes to `keep`. */
export function withoutLeading<T>(steps: () => T, keep: (leave: Step) => void): T {
  putOff = keep;
  try {
    return steps();
  } finally {
    putOff = undefined;
  }
}

let timesLedOn = 0;

/** Runs steps of the screen in sight, and tells when they open another over it. */
export function noticingLead<T>(steps: () => T, onLedOn: Step): T {
  const before = timesLedOn;
  const result = steps();
  if (timesLedOn !== before) onLedOn();
  return result;
}

/** Opens a screen over the present one. */
export function leadOn(open: Step) {
  if (putOff) return;
  timesLedOn += 1;
  open();
}

/** Leaves the present screen, whose work is done. */
export function leadOut(leave: Step) {
  if (putOff) putOff(leave);
  else leave();
}
