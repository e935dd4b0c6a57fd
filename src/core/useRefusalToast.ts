import { useEffect } from 'react';
import { onRefusal } from './offlineQueue';
import { useToast } from './toasts';

/** Says so when the server refuses changes that the user was told would be sent later. */
export function useRefusalToast() {
  const toast = useToast();
  useEffect(() => onRefusal((count) => toast(`Сервер отклонил изменения: ${count}`, 'error')), [toast]);
}
