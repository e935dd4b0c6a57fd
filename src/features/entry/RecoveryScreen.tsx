/*
 * Recovers a password by mail or by SMS. Both hooks are called here, above the mode switch, so
 * their state outlasts the form that is swapped out. In SMS mode the fields, the button and the
 * result lines share one `sms` object, whose `changed` also starts the return to the sign-in.
 */
import { useState } from 'react';
import { resetPasswordByEmail } from '@/api/account/account';
import { PrimaryButton } from '@/ui/fields/fields';
import { FilterChips } from '@/ui/filters/FilterChips';
import { EntryPage } from './EntryPage';
import { MailRequestForm } from './MailRequestForm';
import { RequestLines } from './RequestLines';
import { SmsRecoveryFields } from './SmsRecoveryFields';
import { useMailRequest } from './useMailRequest';
import { AFTER_CHANGE_MS, useReturnToLogin } from './useReturnToLogin';
import { useSmsRecovery } from './useSmsRecovery';

const MODES = [
  { value: 'email', label: 'По email' },
  { value: 'sms', label: 'По SMS' },
] as const;

export function RecoveryScreen() {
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
    // Both requests are reset whichever mode is chosen, even the current one again. What was typed
    // stays: the recovery test finds its SMS code still in the field after `startOver`.
    mail.clear();
    sms.startOver();
  };

  return (
    <EntryPage title="Восстановление пароля">
      <FilterChips options={MODES} value={mode} onChange={choose} padded={false} />
      {mode === 'email' ? (
        <MailRequestForm mail={mail} button="Отправить ссылку" />
      ) : (
        <>
          <SmsRecoveryFields sms={sms} />
          <PrimaryButton title={sms.step} loading={sms.busy} disabled={sms.changed} onPress={sms.submit} />
          <RequestLines {...sms} />
        </>
      )}
    </EntryPage>
  );
}
