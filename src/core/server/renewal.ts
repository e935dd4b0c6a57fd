import { getTokens, replaceTokens, type TokenReply } from '@/core/session/tokens';
import { exchange, isRefusal } from './transport';

let pending: Promise<boolean> | undefined;

const endListeners = new Set<() => void>();

/** Tells when the tokens were deleted because they can't be renewed; gives the way to stop it. */
export function onSignInEnded(listener: () => void) {
  endListeners.add(listener);
  return () => {
    endListeners.delete(listener);
  };
}

/**
 * Renews the tokens after the server refused the access token `refused`; answers whether the call may be sent again,
 * and fails when the server can't be reached. Every call that meets a 401 meanwhile waits for the same renewal.
 */
export function refreshTokens(refused?: string): Promise<boolean> {
  pending ??= renew(refused).finally(() => {
    pending = undefined;
  });
  return pending;
}

async function renew(refused?: string): Promise<boolean> {
  const { access, refresh } = await getTokens();
  // The refused token was replaced while its call was under way.
  if (access && access !== refused) return true;

  let reply: TokenReply | undefined;
  if (refresh) {
    try {
      reply = (
        await exchange<TokenReply>({ method: 'post', url: 'users/refresh', params: { token: refresh }, harmless: true })
      ).data;
    } catch (failure) {
      // A server that can't be reached has refused nothing: the tokens stay for the next try.
      if (!isRefusal(failure)) throw failure;
    }
  }
  const renewed = reply?.access_token
    ? { access: reply.access_token, refresh: reply.refresh_token || refresh }
    : undefined;
  if (!(await replaceTokens(refresh, renewed))) return false;
  if (!renewed) for (const tell of endListeners) tell();
  return renewed !== undefined;
}
