/*
 * Reads the profile on mount and again on retry, holding progress, result and error in one state
 * object that each answer replaces whole.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { detailFromError } from '@/core/errors';
import { type CurrentUser, getMe } from '@/core/session';

export interface Profile extends CurrentUser {
  phone_number?: string | null;
  email?: string | null;
}

interface State {
  reading: boolean;
  profile?: Profile;
  error?: string;
}

/** Reads the user's own record. `useLoad` would wait for an organization, which a newcomer may not have yet. */
export function useProfile() {
  const [state, setState] = useState<State>({ reading: true });

  const read = async () => {
    try {
      setState({ reading: false, profile: await getMe() });
    } catch (failure) {
      setState({ reading: false, error: detailFromError(failure, 'Не удалось загрузить профиль') });
    }
  };
  const open = useEffectEvent(read);
  useEffect(() => void open(), []);

  const retry = () => {
    // What was last shown stays while the retry runs; the answer then replaces it, so a failed
    // retry also drops the profile.
    setState((before) => ({ ...before, reading: true }));
    return read();
  };
  return { ...state, retry };
}
