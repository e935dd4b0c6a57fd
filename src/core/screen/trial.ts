let trial: { sends: boolean } | undefined;

/**
 * Whether a press gets as far as a change. It makes none yet; what stops before, such as an error in a field, has done all
 * that it does.
 */
export function wouldChange(press: () => unknown) {
  const mine = { sends: false };
  trial = mine;
  try {
    press();
  } finally {
    trial = undefined;
  }
  return mine.sends;
}

/** For `useAction`. */
export function isOnlyTried() {
  if (trial) trial.sends = true;
  return trial !== undefined;
}
