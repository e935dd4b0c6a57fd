import { sendLoginSmsCode, useAuthStore } from '@/core/session/auth';
import { useSmsCode } from '@/features/entry/useSmsCode';

/** The way in by a one-time code: asks for the code first, then signs in with it. */
export function useSmsSignIn() {
  const signIn = useAuthStore((auth) => auth.signInBySms);
  // A code that comes late doesn't replace whoever has signed in by then.
  const sms = useSmsCode(sendLoginSmsCode, async (phone, code) => {
    if (!useAuthStore.getState().isAuthenticated) await signIn(phone, code);
  });
  const enter = () =>
    sms.withCode((phone, code) => {
      sms.setError(undefined);
      return signIn(phone, code);
    });
  return { ...sms, submit: sms.requested ? enter : sms.requestCode };
}
