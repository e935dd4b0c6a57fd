import { addNetworkStateListener } from 'expo-network';
import { useEffect } from 'react';
import { onAnswer } from '@/core/server/transport';
import { flushQueue, getPendingCount, sendAfterAnswer } from './offlineQueue';

const SEND_EVERY_MS = 20_000;

const send = () => void flushQueue().catch(() => {});

/**
 * Sends what waits, whatever screen is open: once it is known whose it is, when the network returns, when the server
 * takes or refuses anything, since a device may call itself connected on a dead line, and every 20 s.
 */
export function useSending(isUserKnown: boolean) {
  useEffect(() => {
    if (!isUserKnown) return;
    send();
    const network = addNetworkStateListener(({ isConnected }) => {
      if (isConnected !== false) send();
    });
    const stopListening = onAnswer(() => void sendAfterAnswer().catch(() => {}));
    const timer = setInterval(() => {
      if (getPendingCount() > 0) send();
    }, SEND_EVERY_MS);
    return () => {
      network.remove();
      stopListening();
      clearInterval(timer);
    };
  }, [isUserKnown]);
}
