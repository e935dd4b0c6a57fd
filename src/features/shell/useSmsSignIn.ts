/*
 * Holds the state of a sign-in form with two steps, a phone number and then a code. `submit` is
 * the form's single action: it requests a code until one has been requested, and signs in with it
 * afterwards.
 */
import { useState } from 'react';
import { sendLoginSmsCode, useAuthStore } from '@/core/auth';
import { normalizePhone } from '@/core/parse';
import { useAction } from '@/core/useAction';

/** The way in by a one-time code: asks for the code first, then signs in with it. */
export function useSmsSignIn() {
  const signIn = useAuthStore((auth) => auth.signInBySms);
  const request = useAction();
  const [phone, setPhone] = useState('');
  const [code, setCode] = useState('');
  const [requested, setRequested] = useState(false);
  const [error, setError] = useState<string>();
  const [info, setInfo] = useState<string>();

  const requestCode = async () => {
    const number = normalizePhone(phone);
    // An empty result of `normalizePhone` stops here, before any request.
    if (!number) return setError('Укажите телефон');
    setInfo(undefined);
    await request.run({
      send: () => sendLoginSmsCode(number),
      fail: 'Не удалось отправить код',
      showError: setError,
      then: async (received) => {
        // Set before the sign-in below, so the form is already at the code step while that runs.
        setRequested(true);
        setInfo(received ? `Режим разработки: код ${received}` : 'Код отправлен по SMS');
        // When the answer carries the code itself, it is filled in and used at once; otherwise the
        // user types it from the SMS.
        if (!received) return;
        setCode(received);
        await signIn(number, received);
      },
    });
  };

  const enter = async () => {
    if (!code.trim()) return setError('Введите код из SMS');
    setError(undefined);
    await signIn(normalizePhone(phone), code.trim());
  };

  /** What was typed stays. */
  const startOver = () => {
    // From here on `submit` requests a code again.
    setRequested(false);
    setError(undefined);
    setInfo(undefined);
  };

  return {
    phone,
    setPhone,
    code,
    setCode,
    requested,
    error,
    info,
    requesting: request.busy !== undefined,
    submit: requested ? enter : requestCode,
    startOver,
  };
}
