export const DAY_MS = 86_400_000;

/** From one midnight to another. Rounded, since a day on which the clocks change has 23 or 25 hours. */
export const daysBetween = (from: Date, to: Date) => Math.round((to.getTime() - from.getTime()) / DAY_MS);
