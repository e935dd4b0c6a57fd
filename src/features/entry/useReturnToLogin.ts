import { useEffect } from 'react';
import { showLogin } from './showLogin';

/** Shows the sign-in screen a while after there is a reason to, unless the user has left this one by then. */
export function useReturnToLogin(reason: string | boolean | undefined, delayMs: number) {
  useEffect(() => {
    if (!reason) return;
    const timer = setTimeout(showLogin, delayMs);
    return () => clearTimeout(timer);
  }, [reason, delayMs]);
}

/** How long "the password is changed" can be read. */
export const AFTER_CHANGE_MS = 1200;
