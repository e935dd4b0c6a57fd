import { useState } from 'react';
import { resetPasswordBySms, verifySmsReset } from '@/api/account/account';
import { useSmsCode } from './useSmsCode';

/** A new password by a code sent to the phone: asks for the code first, then sets the password with it. */
export function useSmsRecovery(onChanged?: () => void) {
  const sms = useSmsCode(resetPasswordBySms);
  const [password, setPassword] = useState('');
  const [changed, setChanged] = useState(false);

  const changePassword = () =>
    sms.withCode((phone, code) => {
      // The code works once: sending it again would only bring a refusal.
      if (changed) return;
      if (password.length < 6) return sms.setError('Новый пароль — минимум 6 символов');
      return sms.send({
        send: () => verifySmsReset(phone, code, password),
        fail: 'Не удалось изменить пароль',
        then: () => {
          sms.setInfo('Пароль изменён — войдите с новым паролем');
          setChanged(true);
          onChanged?.();
        },
      });
    });

  return {
    ...sms,
    password,
    setPassword,
    changed,
    submit: sms.requested ? changePassword : sms.requestCode,
    /** What `submit` does now. */
    step: sms.requested ? 'Изменить пароль' : 'Получить код',
  };
}
