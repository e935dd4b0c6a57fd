import { useEffect, useEffectEvent } from 'react';
import { useIsShown } from '@/core/screen/shown';

/**
 * Calls `ask` again and again while it is `enabled` and the screen is shown. The pause begins when the last call has
 * ended, so that slow answers don't overtake each other; a failed call is simply followed by the next.
 */
export function usePoll(ask: () => unknown, everyMs: number, enabled = true) {
  const isShown = useIsShown();
  const askNow = useEffectEvent(async () => ask());
  useEffect(() => {
    if (!enabled || !isShown) return;
    const poll: { ended: boolean; timer?: ReturnType<typeof setTimeout> } = { ended: false };
    function pause() {
      if (!poll.ended) poll.timer = setTimeout(() => askNow().then(pause, pause), everyMs);
    }
    pause();
    return () => {
      poll.ended = true;
      clearTimeout(poll.timer);
    };
  }, [enabled, isShown, everyMs]);
}
