import axios, { type AxiosResponse } from 'axios';
import { QueuedOfflineError } from './errors';
import { enqueue, isAuthPath } from './offlineQueue';
import { refreshTokens } from './renewal';
import { useSessionStore } from './sessionStore';
import { getTokens } from './tokens';
import { type Exchange, exchange, gotNoReply, isTimeout, replyStatus } from './transport';

export interface CallOptions extends Pick<Exchange, 'params' | 'timeout' | 'responseType'> {
  headers?: Record<string, string>;
  /** False for a write that must not be sent later: questions, commands of the moment, steps whose reply is needed. */
  queue?: boolean;
}

interface Call extends CallOptions {
  method: 'get' | 'post' | 'put' | 'patch' | 'delete';
  url: string;
  data?: unknown;
}

const hasOwnAuthorization = ({ headers = {} }: CallOptions) =>
  Object.keys(headers).some((name) => name.toLowerCase() === 'authorization');

const hasIdempotencyKey = (data: unknown) =>
  typeof data === 'object' && data !== null && Boolean(Reflect.get(data, 'idempotency_key'));

/** Only a write that surely wasn't carried out, or does no harm when it is carried out twice, is sent again later. */
const mayWait = ({ method, url, data, responseType = 'json', queue = true }: Call, failure: unknown) =>
  queue &&
  method !== 'get' &&
  gotNoReply(failure) &&
  responseType === 'json' &&
  !(data instanceof FormData) &&
  !isAuthPath(url) &&
  (!isTimeout(failure) || method !== 'post' || hasIdempotencyKey(data));

const signed = <T>({ queue, ...call }: Call, access?: string) =>
  exchange<T>(access ? { ...call, headers: { ...call.headers, Authorization: `Bearer ${access}` } } : call);

/** Sends a call and, when its access token has run out, renews the tokens and sends it once more. */
async function sendRenewing<T>(call: Call): Promise<AxiosResponse<T>> {
  const { access } = await getTokens();
  const user = useSessionStore.getState().userId;
  try {
    return await signed<T>(call, access);
  } catch (failure) {
    if (replyStatus(failure) !== 401) throw failure;
    const renewed = await refreshTokens(access);
    // A call never goes on under the name of somebody who signed in meanwhile.
    if (!renewed || useSessionStore.getState().userId !== user) throw failure;
    return signed<T>(call, (await getTokens()).access);
  }
}

async function send<T>(call: Call): Promise<AxiosResponse<T>> {
  if (hasOwnAuthorization(call)) return signed<T>(call);
  try {
    return await sendRenewing<T>(call);
  } catch (failure) {
    const url = axios.getUri({ url: call.url, params: call.params });
    if (mayWait(call, failure) && (await enqueue(call.method, url, call.data))) throw new QueuedOfflineError();
    throw failure;
  }
}

/** Every call to the server goes through here; paths are relative to the server base, without a leading "/". */
export const api = {
  get: <T>(url: string, options?: CallOptions) => send<T>({ ...options, method: 'get', url }),
  post: <T>(url: string, data?: unknown, options?: CallOptions) => send<T>({ ...options, method: 'post', url, data }),
  put: <T>(url: string, data?: unknown, options?: CallOptions) => send<T>({ ...options, method: 'put', url, data }),
  patch: <T>(url: string, data?: unknown, options?: CallOptions) => send<T>({ ...options, method: 'patch', url, data }),
  delete: <T>(url: string, options?: CallOptions) => send<T>({ ...options, method: 'delete', url }),
};
