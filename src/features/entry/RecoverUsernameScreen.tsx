/*
 * Binds the shared mail request to `recoverUsername`. The success text is conditional, so it
 * doesn't tell whether the address belongs to an account.
 */
import { recoverUsername } from '@/api/account/account';
import { EntryPage } from './EntryPage';
import { MailRequestForm } from './MailRequestForm';
import { useMailRequest } from './useMailRequest';

export function RecoverUsernameScreen() {
  const mail = useMailRequest({
    send: recoverUsername,
    sent: 'Если email зарегистрирован — логин отправлен на почту',
    fail: 'Не удалось отправить',
  });
  return (
    <EntryPage title="Восстановление логина">
      <MailRequestForm mail={mail} button="Отправить логин" />
    </EntryPage>
  );
}
