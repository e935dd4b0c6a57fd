import { useConfirm } from '@/core/feedback/confirm';
import { getPendingCount, getRefused, readQueue } from '@/core/queue/offlineQueue';
import { useAuthStore } from '@/core/session/auth';
import { hasTokens } from '@/core/session/tokens';

/** Signs out. It asks first when changes still wait for a connection, and says what becomes of them, or `always`. */
export function useSignOut({ always = false } = {}) {
  const confirm = useConfirm();
  const signOut = useAuthStore((auth) => auth.signOut);
  return async () => {
    await readQueue();
    const waiting = getPendingCount() + getRefused().length;
    const fate = (await hasTokens()) ? 'При выходе они пропадут.' : 'Они отправятся, когда вы снова войдёте.';
    const question = {
      title: 'Выйти из аккаунта?',
      message: waiting ? `Не отправлено изменений: ${waiting}. ${fate}` : undefined,
      confirmText: 'Выйти',
      destructive: true,
    };
    if (!(waiting || always) || (await confirm(question))) await signOut();
  };
}
