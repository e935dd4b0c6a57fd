import axios, { AxiosError, type AxiosRequestConfig, type AxiosResponse } from 'axios';
import { SERVER_URL } from './config';

export const DEFAULT_TIMEOUT_MS = 15_000;

/** Failures of requests that had left the device whole when the connection broke or the time ran out. */
const sentFailures = new WeakSet<object>();

export const transport = axios.create({ baseURL: SERVER_URL });

export interface Exchange extends Pick<AxiosRequestConfig, 'method' | 'url' | 'params' | 'headers' | 'responseType'> {
  data?: unknown;
  timeout?: number;
  /** Told as soon as the request's body has left the device. */
  onSent?: () => void;
}

/**
 * One request and its reply, nothing more: no bearer, no renewal, no queue. It keeps its own time, since Android
 * doesn't end a request whose server is merely slow, and may report a time-out as a plain network error.
 */
export async function exchange<T>(call: Exchange): Promise<AxiosResponse<T>> {
  const { timeout = DEFAULT_TIMEOUT_MS, onSent, ...request } = call;
  const clock = new AbortController();
  const timer = setTimeout(() => clock.abort(), timeout);
  let bodySent = false;
  const onUploadProgress = () => {
    if (!bodySent) onSent?.();
    bodySent = true;
  };
  try {
    return await transport.request<T>({ ...request, onUploadProgress, timeout: 0, signal: clock.signal });
  } catch (cause) {
    const failure = clock.signal.aborted
      ? new AxiosError(`timeout of ${timeout}ms exceeded`, AxiosError.ECONNABORTED)
      : cause;
    if (bodySent && failure instanceof Error) sentFailures.add(failure);
    throw failure;
  } finally {
    clearTimeout(timer);
  }
}

/** The server got the request, though not even a refusal came back. */
export const wasSent = (failure: unknown) =>
  gotNoReply(failure) && failure instanceof Error && sentFailures.has(failure);

/** The server may have carried the request out: it was sent, or nobody knows how far it came in its time. */
export const mayHaveArrived = (failure: unknown) =>
  wasSent(failure) || (axios.isAxiosError(failure) && failure.code === AxiosError.ECONNABORTED);

export const gotNoReply = (failure: unknown) => axios.isAxiosError(failure) && !failure.response;

/** Status of the server's reply to a failed request, 0 when none came. */
export const replyStatus = (failure: unknown) => (axios.isAxiosError(failure) ? (failure.response?.status ?? 0) : 0);

/** Refused for good: trying the same again is of no use. */
export const isRefusal = (failure: unknown) => {
  const status = replyStatus(failure);
  return status >= 400 && status < 500 && status !== 408 && status !== 429;
};
