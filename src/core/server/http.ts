import axios, { type AxiosResponse } from 'axios';
import type { OrderOptions } from '@/core/queue/dependence';
import { sendWaitingFirst, waitBehindOlder } from '@/core/queue/keepOrder';
import { enqueue, isAuthPath, isRepeatable } from '@/core/queue/offlineQueue';
import { type Amend, fromServer } from '@/core/queue/waitingRecords';
import { useSessionStore } from '@/core/session/sessionStore';
import { getTokens, type TokenPair } from '@/core/session/tokens';
import { QueuedOfflineError } from './errors';
import { refreshTokens } from './renewal';
import { type Exchange, exchange, gotNoReply, mayHaveArrived, replyStatus } from './transport';
import { watchWrite } from './writes';

export interface CallOptions
  extends OrderOptions,
    Pick<Exchange, 'params' | 'timeout' | 'responseType' | 'harmless' | 'signal'> {
  headers?: Record<string, string>;
  /**
   * What its user reads of a write, such as "Расход", while it waits for a connection. Without this name it never waits:
   * questions, commands of the moment, steps whose reply is needed.
   */
  waits?: string;
  /** For a command that neither waits nor needs any change that does, such as answering a call: it leaves at once. */
  urgent?: boolean;
  /**
   * A waiting PATCH or PUT of a record's own path shows in it by itself. This adds the changes that go elsewhere or have
   * another shape; it gets the record of the reply, or each row of its list.
   */
  amend?: Amend<unknown>;
  /**
   * A bearer of the caller's own in place of the signed-in user's, or null for none at all. Such a call renews
   * nothing and never waits offline.
   */
  token?: string | null;
}

interface Call extends CallOptions {
  method: 'get' | 'post' | 'put' | 'patch' | 'delete';
  url: string;
  data?: unknown;
}

/** Query values that hold something: an empty text is as good as none. */
const filled = (params?: Record<string, unknown>) =>
  params && Object.fromEntries(Object.entries(params).filter(([, value]) => value !== ''));

/** Only a write that surely wasn't carried out, or does no harm when it is carried out twice, is sent again later. */
const mayWait = ({ method, url, data, responseType = 'json', waits }: Call, failure: unknown) =>
  waits !== undefined &&
  gotNoReply(failure) &&
  responseType === 'json' &&
  !(data instanceof FormData) &&
  !isAuthPath(url) &&
  (isRepeatable(method, data) || !mayHaveArrived(failure));

const signed = <T>({ waits, token, urgent, amend, onePer, after, ...call }: Call, access?: string | null) =>
  exchange<T>(access ? { ...call, headers: { ...call.headers, Authorization: `Bearer ${access}` } } : call);

const currentUser = () => useSessionStore.getState().userId;

/** Sends a call and, when its access token has run out, renews the tokens and sends it once more. */
async function sendRenewing<T>(call: Call): Promise<AxiosResponse<T>> {
  const user = currentUser();
  // With a secure store that can't be read, a new sign-in must still be possible.
  const { access } = await getTokens().catch((): TokenPair => ({}));
  try {
    return await signed<T>(call, access);
  } catch (failure) {
    if (replyStatus(failure) !== 401) throw failure;
    const renewed = await refreshTokens(access);
    // A call never goes on under the name of somebody who signed in meanwhile.
    if (!renewed || currentUser() !== user) throw failure;
    return signed<T>(call, (await getTokens()).access);
  }
}

/** No write goes past a waiting change that it has to do with. A question or a new file has to do with none. */
async function keepOrder(call: Call, url: string) {
  const { method, data, waits } = call;
  const isForm = data instanceof FormData;
  if (method === 'get' || call.harmless || call.urgent || isAuthPath(url) || (isForm && method === 'post')) return;
  await (waits && !isForm ? waitBehindOlder : sendWaitingFirst)({ method, url, data }, call);
}

async function deliver<T>(given: Call): Promise<AxiosResponse<T>> {
  const call = { ...given, params: filled(given.params) };
  if (call.token !== undefined) return signed<T>(call, call.token);
  const user = currentUser();
  const url = axios.getUri({ url: call.url, params: call.params });
  await keepOrder(call, url);
  try {
    const reply = await sendRenewing<T>(call);
    return { ...reply, data: fromServer(call.url, reply.data, call.amend) };
  } catch (failure) {
    // Nobody's change waits under the name of somebody else, who signed in while it was under way.
    if (!mayWait(call, failure) || user === undefined || user !== currentUser()) throw failure;
    await enqueue(call.method, url, call.data, call);
    throw new QueuedOfflineError();
  }
}

const send = <T>(call: Call) => watchWrite(call, () => deliver<T>(call));

let breaker: AbortSignal | undefined;

/** The signal breaks off the GETs that begin in `read`, but for those after an `await`. */
export function breakable<T>(signal: AbortSignal, read: () => T) {
  breaker = signal;
  try {
    return read();
  } finally {
    breaker = undefined;
  }
}

/** Every call to the server goes through here; paths are relative to the server base, without a leading "/". */
export const api = {
  get: <T>(url: string, options?: CallOptions) => send<T>({ signal: breaker, ...options, method: 'get', url }),
  post: <T>(url: string, data?: unknown, options?: CallOptions) => send<T>({ ...options, method: 'post', url, data }),
  put: <T>(url: string, data?: unknown, options?: CallOptions) => send<T>({ ...options, method: 'put', url, data }),
  patch: <T>(url: string, data?: unknown, options?: CallOptions) => send<T>({ ...options, method: 'patch', url, data }),
  delete: <T>(url: string, options?: CallOptions) => send<T>({ ...options, method: 'delete', url }),
};
