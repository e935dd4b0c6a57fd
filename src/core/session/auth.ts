import { create } from 'zustand';
import { clearQueue } from '@/core/queue/offlineQueue';
import { detailFromError, ifRefused } from '@/core/server/errors';
import { api } from '@/core/server/http';
import { onSignInEnded } from '@/core/server/renewal';
import { loadSession, resetSession } from './session';
import { restoreSession, useSessionStore } from './sessionStore';
import { clearTokens, hasTokens, setTokens, type TokenReply } from './tokens';

/** Servers without an SMS gateway answer a code request with the code itself. */
export type CodeReply = string | number | { dev_code?: string } | null;
export function codeOf(reply: CodeReply) {
  // Digits alone arrive as a number, whatever the server called them.
  const code = typeof reply === 'object' ? reply?.dev_code : reply;
  return code ? String(code) : undefined;
}

export const signIn = (username: string, password: string) =>
  api
    .post<TokenReply>('users/signin', new URLSearchParams({ username, password }).toString(), {
      headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
      harmless: true,
    })
    .then(({ data }) => data);

export const sendLoginSmsCode = (phone: string) =>
  api
    .post<CodeReply>('users/login_sms', { phone }, { timeout: 60_000, harmless: true })
    .then(({ data }) => codeOf(data));

export const signInBySms = (phone: string, code: string) =>
  api.post<TokenReply>('users/login_sms/verify', { phone, code }, { harmless: true }).then(({ data }) => data);

/** Every way of signing in ends here. Until the server has said who this is, nobody's rights or changes are theirs. */
export async function startSession({ access_token, refresh_token }: TokenReply) {
  resetSession();
  await setTokens({ access: access_token, refresh: refresh_token });
  await loadSession();
}

export interface AuthState {
  /** Undecided until the stored tokens have been read. */
  isAuthenticated?: boolean;
  isLoading: boolean;
  error?: string;
}

interface AuthActions {
  bootstrap: () => Promise<void>;
  signIn: (username: string, password: string) => Promise<boolean>;
  signInBySms: (phone: string, code: string) => Promise<boolean>;
  signOut: () => Promise<void>;
}

export const useAuthStore = create<AuthState & AuthActions>()((set, get) => {
  function end(error?: string) {
    set({ isAuthenticated: !error, isLoading: false, error });
    return !error;
  }

  async function enter(ask: () => Promise<TokenReply>, refused: string, failed = refused): Promise<boolean> {
    if (get().isLoading) return false;
    set({ isLoading: true, error: undefined });
    try {
      const { access_token, refresh_token } = (await ask()) ?? {};
      if (!access_token) return end(refused);
      await startSession({ access_token, refresh_token });
      return end();
    } catch (failure) {
      return end(detailFromError(failure, ifRefused(refused, failed)));
    }
  }

  // No sign-out: the user's changes go on waiting, and are sent when they have signed in again.
  onSignInEnded(() => {
    if (get().isAuthenticated) set({ isAuthenticated: false, error: 'Срок входа истёк — войдите снова' });
  });

  return {
    isAuthenticated: undefined,
    isLoading: false,
    error: undefined,

    bootstrap: async () => {
      await restoreSession();
      // A secure store that can't be read leads to the sign-in screen.
      const isAuthenticated = await hasTokens();
      set({ isAuthenticated });
      if (isAuthenticated) await loadSession();
    },

    signIn: (username, password) =>
      enter(() => signIn(username, password), 'Неверный логин или пароль', 'Не удалось войти — проверьте связь'),

    signInBySms: (phone, code) => enter(() => signInBySms(phone, code), 'Не удалось войти по SMS'),

    signOut: async () => {
      const { userId } = useSessionStore.getState();
      // Somebody whose tokens are gone leaves only to sign in again, and their changes wait for that.
      const isByChoice = await hasTokens();
      // Whoever wants to leave can, even when the secure store fails.
      await clearTokens().catch((failure) => console.warn('[auth]', failure));
      resetSession();
      if (isByChoice) await clearQueue(userId);
      set({ isAuthenticated: false });
    },
  };
});
