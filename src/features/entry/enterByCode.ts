import { oauthExchange } from '@/api/account/account';
import { startSession, useAuthStore } from '@/core/session/auth';

let last: { code: string; entry: Promise<void> } | undefined;

/** Signs in with an outside provider's code. It works once, though the system may hand over its address twice. */
export function enterByCode(code: string): Promise<void> {
  if (last?.code !== code) last = { code, entry: enter(code) };
  return last.entry;
}

async function enter(code: string) {
  const reply = await oauthExchange(code);
  if (!reply) throw new Error('Empty reply');
  await startSession(reply);
  await useAuthStore.getState().bootstrap();
}
