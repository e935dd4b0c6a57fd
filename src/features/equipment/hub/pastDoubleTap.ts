const DOUBLE_TAP_MS = 500;

/**
 * Waits for the reading after a step, and at least until a double tap is over. On a fast network the next step, which
 * asks nothing either, would else be ready under the finger for the second tap.
 */
export const pastDoubleTap = (reading: Promise<unknown>) =>
  Promise.all([reading, new Promise((resolve) => setTimeout(resolve, DOUBLE_TAP_MS))]);
