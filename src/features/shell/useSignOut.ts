import { useConfirm } from '@/core/feedback/confirm';
import { getPendingCount, readQueue } from '@/core/queue/offlineQueue';
import { useAuthStore } from '@/core/session/auth';

/** Signs out. It asks first when changes that still wait for a connection would be lost, or `always`. */
export function useSignOut({ always = false } = {}) {
  const confirm = useConfirm();
  const signOut = useAuthStore((auth) => auth.signOut);
  return async () => {
    await readQueue();
    const waiting = getPendingCount();
    const question = {
      title: 'Выйти из аккаунта?',
      message: waiting ? `Не отправлено изменений: ${waiting}. При выходе они пропадут.` : undefined,
      confirmText: 'Выйти',
      destructive: true,
    };
    if (!(waiting || always) || (await confirm(question))) await signOut();
  };
}
