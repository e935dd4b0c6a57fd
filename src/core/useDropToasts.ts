import { useEffect } from 'react';
import { onDropped } from './offlineQueue';
import { useToast } from './toasts';

/** Says so when changes that the user was told would be sent later didn't get through. */
export function useDropToasts() {
  const toast = useToast();
  useEffect(
    () =>
      onDropped(({ refused, unanswered }) => {
        if (refused) toast(`Сервер отклонил изменения: ${refused}`, 'error');
        if (unanswered) toast(`Сервер не ответил. Проверьте, сохранились ли изменения: ${unanswered}`, 'error');
      }),
    [toast],
  );
}
