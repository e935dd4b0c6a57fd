/** Tells of a button that it is the chosen one: a phone reads the first, a browser the second. */
export const chosenState = (isChosen: boolean) => ({
  accessibilityState: { selected: isChosen },
  'aria-pressed': isChosen,
});
