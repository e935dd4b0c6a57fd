import { oauthExchange } from '@/api/account/account';
import { useAuthStore } from '@/core/session/auth';
import { loadSession } from '@/core/session/session';
import { useSessionStore } from '@/core/session/sessionStore';
import { setTokens } from '@/core/session/tokens';

let last: { code: string; entry: Promise<void> } | undefined;

/** Signs in with an outside provider's code. It works once, though the system may hand over its address twice. */
export function enterByCode(code: string): Promise<void> {
  if (last?.code !== code) last = { code, entry: enter(code) };
  return last.entry;
}

async function enter(code: string) {
  const reply = await oauthExchange(code);
  if (!reply) throw new Error('Empty reply');
  // Until the server has said who this is, nobody's waiting changes are this user's.
  useSessionStore.setState({ userId: undefined });
  await setTokens({ access: reply.access_token, refresh: reply.refresh_token });
  await loadSession();
  await useAuthStore.getState().bootstrap();
}
