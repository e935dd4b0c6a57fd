import { useState } from 'react';
import { resetPasswordBySms, verifySmsReset } from '@/api/account';
import { normalizePhone } from '@/core/parse';
import { useRequest } from './useRequest';

/** A new password by a code sent to the phone: asks for the code first, then sets the password with it. */
export function useSmsRecovery(onChanged?: () => void) {
  const request = useRequest();
  const [phone, setPhone] = useState('');
  const [code, setCode] = useState('');
  const [password, setPassword] = useState('');
  const [requested, setRequested] = useState(false);
  const [changed, setChanged] = useState(false);

  const requestCode = () => {
    const number = normalizePhone(phone);
    if (!number) return request.setError('Укажите телефон');
    request.setInfo(undefined);
    return request.send({
      send: () => resetPasswordBySms(number),
      fail: 'Не удалось отправить код',
      then: (received) => {
        setRequested(true);
        if (received) setCode(received);
        request.setInfo(received ? `Режим разработки: код ${received}` : 'Код отправлен по SMS');
      },
    });
  };

  const changePassword = () => {
    // The code works once: sending it again would only bring a refusal.
    if (changed) return;
    if (!code.trim()) return request.setError('Введите код из SMS');
    if (password.length < 6) return request.setError('Новый пароль — минимум 6 символов');
    return request.send({
      send: () => verifySmsReset(normalizePhone(phone), code.trim(), password),
      fail: 'Не удалось изменить пароль',
      then: () => {
        request.setInfo('Пароль изменён — войдите с новым паролем');
        setChanged(true);
        onChanged?.();
      },
    });
  };

  /** What was typed stays. */
  const startOver = () => {
    setRequested(false);
    request.clear();
  };

  return {
    ...request,
    phone,
    setPhone,
    code,
    setCode,
    password,
    setPassword,
    requested,
    changed,
    submit: requested ? changePassword : requestCode,
    startOver,
  };
}
