import { useSessionStore } from '@/core/session/sessionStore';

/** A slow server may still carry out what the app has stopped waiting for, so its outcome is looked for so long after. */
const CHECKS_MS = [3000, 10_000, 30_000, 60_000];

let began = 0;
useSessionStore.subscribe((session, before) => {
  if (session.userId !== before.userId) began = 0;
});

/** A write has got no reply, and may have been carried out or may yet be. */
export const noteDoubt = () => {
  began = Date.now();
};

/** The time until what such a write may have changed is to be read again; nothing when none is in doubt. */
export function untilNextCheck(): number | undefined {
  const now = Date.now();
  const next = CHECKS_MS.find((after) => began + after > now);
  return next && began + next - now;
}
