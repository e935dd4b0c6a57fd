import { useState } from 'react';
import { type Change, useAction } from '@/core/screen/useAction';

/** The one request that a form has under way, and the two lines under the form: what came of it, and what is wrong. */
export function useRequest() {
  const { run, busy } = useAction();
  const [info, setInfo] = useState<string>();
  const [error, setError] = useState<string>();
  return {
    busy: busy !== undefined,
    info,
    error,
    setInfo,
    setError,
    clear: () => {
      setInfo(undefined);
      setError(undefined);
    },
    send: <T>(change: Omit<Change<T>, 'showError'>) => run({ ...change, showError: setError }),
  };
}
