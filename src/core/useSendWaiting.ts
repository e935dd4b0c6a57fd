import { flushQueue } from './offlineQueue';
import { useToast } from './toasts';

/** Sends the changes that wait for a connection, and says so when the server refuses some for good. */
export function useSendWaiting() {
  const toast = useToast();
  return async () => {
    const { dropped } = await flushQueue();
    if (dropped) toast(`Сервер отклонил изменения: ${dropped}`, 'error');
  };
}
