import { useEffect } from 'react';
import { useToast } from '@/core/feedback/toasts';
import { onDelivery } from './offlineQueue';

/** Says so when changes that the user was told would be sent later didn't get through. */
export function useDeliveryToasts() {
  const toast = useToast();
  useEffect(
    () =>
      onDelivery(({ refused, unanswered }) => {
        if (refused) toast(`Сервер отклонил изменения: ${refused}`, 'error');
        if (unanswered) toast(`Сервер не ответил. Проверьте, сохранились ли изменения: ${unanswered}`, 'error');
      }),
    [toast],
  );
}
