import { useState } from 'react';
import { resetPasswordByEmail } from '@/api/account';
import { createStyles } from '@/core/theme';
import { FilterChips } from '@/ui/FilterChips';
import { EntryPage } from './EntryPage';
import { MailRequestForm } from './MailRequestForm';
import { SmsRecoveryForm } from './SmsRecoveryForm';
import { useMailRequest } from './useMailRequest';
import { AFTER_CHANGE_MS, useReturnToLogin } from './useReturnToLogin';
import { useSmsRecovery } from './useSmsRecovery';

const MODES = [
  { value: 'email', label: 'По email' },
  { value: 'sms', label: 'По SMS' },
] as const;

export function RecoveryScreen() {
  const styles = useStyles();
  const [mode, setMode] = useState<(typeof MODES)[number]['value']>('email');
  const mail = useMailRequest({
    send: resetPasswordByEmail,
    sent: 'Если email зарегистрирован — на него отправлена ссылка для сброса пароля',
    fail: 'Не удалось отправить письмо',
  });
  const sms = useSmsRecovery();
  useReturnToLogin(sms.changed, AFTER_CHANGE_MS);

  const choose = (next: typeof mode) => {
    setMode(next);
    mail.clear();
    sms.startOver();
  };

  return (
    <EntryPage title="Восстановление пароля">
      <FilterChips options={MODES} value={mode} onChange={choose} style={styles.modes} />
      {mode === 'email' ? <MailRequestForm mail={mail} button="Отправить ссылку" /> : <SmsRecoveryForm sms={sms} />}
    </EntryPage>
  );
}

const useStyles = createStyles(() => ({ modes: { paddingHorizontal: 0, paddingBottom: 0 } }));
