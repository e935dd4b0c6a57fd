import { useAuthStore } from '@/core/auth';
import { useConfirm } from '@/core/confirm';
import { getPendingCount, readQueue } from '@/core/offlineQueue';

/** Signs out; asks first when that would throw away changes that still wait for a connection. */
export function useSignOut() {
  const confirm = useConfirm();
  const signOut = useAuthStore((auth) => auth.signOut);
  return async () => {
    await readQueue();
    const waiting = getPendingCount();
    const question = {
      title: 'Выйти из приложения?',
      message: `Не отправлено изменений: ${waiting}. При выходе они пропадут.`,
      confirmText: 'Выйти',
      destructive: true,
    };
    if (waiting === 0 || (await confirm(question))) await signOut();
  };
}
