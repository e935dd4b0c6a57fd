import { deleteItem, readItem, writeItem } from './secureStore';
import { exclusively } from './tabStorage';

export interface TokenPair {
  access?: string;
  refresh?: string;
}

/** The server's reply to every way of signing in and to a renewal. */
export interface TokenReply {
  access_token?: string;
  refresh_token?: string;
}

const ACCESS = 'crm_access_token';
const REFRESH = 'crm_refresh_token';

// One step at a time: a renewal compares and writes without a sign-out coming between.
const inTurn = <T>(step: () => Promise<T>) => exclusively('crm_tokens', step);

async function read(): Promise<TokenPair> {
  const [access, refresh] = await Promise.all([readItem(ACCESS), readItem(REFRESH)]);
  return { access: access || undefined, refresh: refresh || undefined };
}

async function write({ access, refresh }: TokenPair) {
  if (access) await writeItem(ACCESS, access);
  if (refresh) await writeItem(REFRESH, refresh);
}

const remove = async () => {
  await Promise.all([deleteItem(ACCESS), deleteItem(REFRESH)]);
};

export const getTokens = () => inTurn(read);

/** Whether either token is stored; a secure store that can't be read has none. */
export const hasTokens = () =>
  getTokens().then(
    ({ access, refresh }) => Boolean(access || refresh),
    () => false,
  );

/** Stores what is given; an absent or empty member leaves the stored one as it was. */
export const setTokens = (tokens: TokenPair) => inTurn(() => write(tokens));

export const clearTokens = () => inTurn(remove);

/**
 * Ends a renewal: stores the new tokens, or deletes both when there are none, but only while the refresh token
 * that the renewal sent is still the stored one. Answers whether it was.
 */
export const replaceTokens = (sentRefresh: string | undefined, tokens: TokenPair | undefined) =>
  inTurn(async () => {
    if ((await read()).refresh !== sentRefresh) return false;
    await (tokens ? write(tokens) : remove());
    return true;
  });
