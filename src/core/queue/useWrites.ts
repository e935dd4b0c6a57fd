import { useEffect, useState } from 'react';
import { useSessionStore } from '@/core/session/sessionStore';
import { onQueueChange, type QueuedRequest } from './waitingWrites';

/** Follows a list of the queue, such as `getQueue` or `getRefused`. */
export function useWrites(list: () => QueuedRequest[]) {
  const [writes, setWrites] = useState(list);
  useEffect(() => {
    const show = () => setWrites((before) => (before.length || list().length ? list() : before));
    show();
    // Whose writes they are may become known after the screen has opened.
    const stops = [onQueueChange(show), useSessionStore.subscribe(show)];
    return () => {
      for (const stop of stops) stop();
    };
  }, [list]);
  return writes;
}
