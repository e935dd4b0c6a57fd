/** As long as the second half of a double tap may take. */
export const DOUBLE_TAP_MS = 500;

/** As far as a gloved finger strays between the two halves; the next control's middle is 44 points away. */
export const DOUBLE_TAP_REACH = 30;
