import { oauthExchange } from '@/api/account/account';
import { startSession, useAuthStore } from '@/core/session/auth';
import { takeOAuthStart } from './oauthStart';

let last: { code: string; entry: Promise<void> } | undefined;

/**
 * Signs in with an outside provider's code. It works once, though the system may hand over its address twice. Anybody can
 * send a link with a code of their own account: unless the sign-in was begun here, `ask` decides.
 */
export function enterByCode(code: string, ask: () => Promise<boolean>): Promise<void> {
  if (last?.code !== code) last = { code, entry: enter(code, ask) };
  return last.entry;
}

async function enter(code: string, ask: () => Promise<boolean>) {
  if (!(await takeOAuthStart()) && !(await ask())) {
    // The link may be opened again.
    last = undefined;
    return;
  }
  const reply = await oauthExchange(code);
  if (!reply) throw new Error('Empty reply');
  await startSession(reply);
  await useAuthStore.getState().bootstrap();
}
