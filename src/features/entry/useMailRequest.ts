import { useState } from 'react';
import { useRequest } from './useRequest';

interface Mail {
  send: (email: string) => Promise<void>;
  /** Says the same whether or not the address is known. */
  sent: string;
  fail: string;
}

/** Asks the server to mail something to the account's address. */
export function useMailRequest({ send, sent, fail }: Mail) {
  const request = useRequest();
  const [email, setEmail] = useState('');

  const submit = () => {
    const address = email.trim();
    if (!address) return request.setError('Укажите email');
    request.setInfo(undefined);
    return request.send({ send: () => send(address), fail, then: () => request.setInfo(sent) });
  };

  return { ...request, email, setEmail, submit };
}
