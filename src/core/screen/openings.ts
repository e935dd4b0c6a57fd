let openings = 0;

/** The user has opened something on the screen: a sheet, a question, another of its tabs. */
export const noteOpening = () => {
  openings += 1;
};

/** Gives a check that holds until the user opens something. */
export function untilOpening() {
  const before = openings;
  return () => openings === before;
}
