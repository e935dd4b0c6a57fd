import { useState } from 'react';
import { normalizePhone } from '@/core/text/parse';
import { useRequest } from './useRequest';

type UseCode = (phone: string, code: string) => unknown;

/**
 * Has a one-time code sent to a phone, and holds both as they are typed. `onReceived` gets a code that came with the
 * reply, as from a server without an SMS gateway.
 */
export function useSmsCode(send: (phone: string) => Promise<string | undefined>, onReceived?: UseCode) {
  const request = useRequest();
  const [phone, setPhone] = useState('');
  const [code, setCode] = useState('');
  const [requested, setRequested] = useState(false);

  const requestCode = async () => {
    const number = normalizePhone(phone);
    if (!number) return request.setError('Укажите телефон');
    request.setInfo(undefined);
    await request.send({
      send: () => send(number),
      fail: 'Не удалось отправить код',
      then: (received) => {
        setRequested(true);
        request.setInfo(received ? `Режим разработки: код ${received}` : 'Код отправлен по SMS');
        if (!received) return;
        setCode(received);
        return onReceived?.(number, received);
      },
    });
  };

  /** Goes on with the typed code, if there is one. */
  const withCode = async (next: UseCode) => {
    if (!code.trim()) return request.setError('Введите код из SMS');
    await next(normalizePhone(phone), code.trim());
  };

  /** What was typed stays. */
  const startOver = () => {
    setRequested(false);
    request.clear();
  };

  return { ...request, phone, setPhone, code, setCode, requested, requestCode, withCode, startOver };
}
