import axios, { AxiosError, type AxiosRequestConfig, type AxiosResponse } from 'axios';
import { getNetworkStateAsync } from 'expo-network';
import { SERVER_URL } from './config';

export const DEFAULT_TIMEOUT_MS = 15_000;

/** Android may not tell that a larger body has left. */
const LARGEST_WATCHED_BODY = 8192;

/** A gateway answers these by itself when the server behind it didn't. */
const GATEWAY_SILENCE = [502, 504];

/** Failures of writes that the server may have carried out all the same. */
const doubtfulFailures = new WeakSet<object>();

/** What every record has as a text. The server may send a number there, as for a warehouse that is called "104". */
const TEXTS =
  /(^|_)(title|name|surname|patronymic|number|unit|text|description|comment|notes?|reason|category|address|phone|article)$/;

const parseReviver = (field: string, value: unknown) =>
  typeof value === 'number' && TEXTS.test(field) ? String(value) : value;

export const transport = axios.create({ baseURL: SERVER_URL, parseReviver });

export interface Exchange extends Pick<AxiosRequestConfig, 'method' | 'url' | 'params' | 'headers' | 'responseType'> {
  data?: unknown;
  timeout?: number;
  /** For a POST that changes no record, such as a question: after a lost reply there is nothing to check. */
  harmless?: boolean;
  /** Breaks it off. */
  signal?: AbortSignal;
}

const answerListeners = new Set<() => void>();

/** Tells whenever the server takes or refuses a call, which shows that it works; gives the way to stop it. */
export function onAnswer(listener: () => void) {
  answerListeners.add(listener);
  return () => {
    answerListeners.delete(listener);
  };
}

const FRESH_ANSWER_MS = 10_000;
let answeredAt = 0;

/** Whether the server has taken or refused the last call, a moment ago. */
export const hasJustAnswered = () => Math.abs(Date.now() - answeredAt) < FRESH_ANSWER_MS;

const tellAnswer = () => {
  answeredAt = Date.now();
  for (const tell of answerListeners) tell();
};

/** Whether the device says that it has no network; one that can't tell counts as connected. */
export const isOffline = () =>
  getNetworkStateAsync().then(
    ({ isConnected }) => isConnected === false,
    () => false,
  );

/** Whether the device surely tells when this body has left it. Of a request without one it tells nothing. */
function isWatched(data: unknown) {
  if (data === undefined || data instanceof FormData) return false;
  const text = typeof data === 'string' ? data : JSON.stringify(data);
  return new TextEncoder().encode(text).length <= LARGEST_WATCHED_BODY;
}

/** A page in place of data: the server is under maintenance, or something else answers in its name. */
const isPage = ({ data, headers }: AxiosResponse) =>
  typeof data === 'string' && (/html/i.test(String(headers['content-type'])) ? /\S/ : /^\s*</).test(data);

/**
 * One request and its reply, nothing more: no bearer, no renewal, no queue. It keeps its own time, since Android
 * doesn't end a request whose server is merely slow, and may report a time-out as a plain network error.
 */
export async function exchange<T>(call: Exchange): Promise<AxiosResponse<T>> {
  const { timeout = DEFAULT_TIMEOUT_MS, harmless = call.method === 'get', signal, ...request } = call;
  const clock = new AbortController();
  const stop = () => clock.abort();
  const timer = setTimeout(stop, timeout);
  signal?.addEventListener('abort', stop);
  if (signal?.aborted) stop();
  let bodySent = false;
  const onUploadProgress = () => {
    bodySent = true;
  };
  const offlineAtStart = harmless || isWatched(call.data) ? undefined : isOffline();
  const mayHaveLeftUnseen = async () => offlineAtStart && !((await offlineAtStart) && (await isOffline()));
  try {
    const reply = await transport.request<T>({ ...request, onUploadProgress, timeout: 0, signal: clock.signal });
    if ((call.responseType ?? 'json') !== 'json' || !isPage(reply)) {
      tellAnswer();
      return reply;
    }
    // It is no reply of the server's own, and says nothing of what became of the call.
    throw new AxiosError('A page in place of data', AxiosError.ERR_BAD_RESPONSE);
  } catch (cause) {
    const failure = clock.signal.aborted
      ? new AxiosError(`timeout of ${timeout}ms exceeded`, AxiosError.ECONNABORTED)
      : cause;
    if (!harmless && axios.isAxiosError(failure) && gotNoReply(failure)) {
      const wasAnswered = failure.response !== undefined || failure.code === AxiosError.ERR_BAD_RESPONSE;
      // Android never gives up connecting, so our time-out tells nothing by itself: a watched body may not have left.
      const wasCutShort = failure.code === AxiosError.ECONNABORTED && !(clock.signal.aborted && isWatched(call.data));
      if (bodySent || wasAnswered || wasCutShort || (await mayHaveLeftUnseen())) doubtfulFailures.add(failure);
    }
    if (isRefusal(failure)) tellAnswer();
    else if (!signal?.aborted) answeredAt = 0;
    throw failure;
  } finally {
    clearTimeout(timer);
    signal?.removeEventListener('abort', stop);
  }
}

/** The server may have carried the write out, though no reply of its own came back. */
export const mayHaveArrived = (failure: unknown) => failure instanceof Error && doubtfulFailures.has(failure);

export const gotNoReply = (failure: unknown) =>
  axios.isAxiosError(failure) && (!failure.response || GATEWAY_SILENCE.includes(failure.response.status));

/** Status of the server's reply to a failed request, 0 when none came. */
export const replyStatus = (failure: unknown) => (axios.isAxiosError(failure) ? (failure.response?.status ?? 0) : 0);

/** Refused for good: trying the same again is of no use. */
export const isRefusal = (failure: unknown) => {
  const status = replyStatus(failure);
  return status >= 400 && status < 500 && status !== 408 && status !== 429;
};
