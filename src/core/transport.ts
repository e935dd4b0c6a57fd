import axios, { AxiosError, type AxiosRequestConfig, type AxiosResponse } from 'axios';
import { SERVER_URL } from './config';

export const DEFAULT_TIMEOUT_MS = 15_000;

export const transport = axios.create({ baseURL: SERVER_URL });

export interface Exchange extends Pick<AxiosRequestConfig, 'method' | 'url' | 'params' | 'headers' | 'responseType'> {
  data?: unknown;
  timeout?: number;
}

/**
 * One request and its reply, nothing more: no bearer, no renewal, no queue. It keeps its own time, since Android
 * doesn't end a request whose server is merely slow, and may report a time-out as a plain network error.
 */
export async function exchange<T>({ timeout = DEFAULT_TIMEOUT_MS, ...request }: Exchange): Promise<AxiosResponse<T>> {
  const clock = new AbortController();
  const timer = setTimeout(() => clock.abort(), timeout);
  try {
    return await transport.request<T>({ ...request, timeout: 0, signal: clock.signal });
  } catch (failure) {
    if (!clock.signal.aborted) throw failure;
    throw new AxiosError(`timeout of ${timeout}ms exceeded`, AxiosError.ECONNABORTED);
  } finally {
    clearTimeout(timer);
  }
}

export const isTimeout = (failure: unknown) =>
  axios.isAxiosError(failure) && !failure.response && failure.code === AxiosError.ECONNABORTED;

export const gotNoReply = (failure: unknown) => axios.isAxiosError(failure) && !failure.response;

/** Status of the server's reply to a failed request, 0 when none came. */
export const replyStatus = (failure: unknown) => (axios.isAxiosError(failure) ? (failure.response?.status ?? 0) : 0);

/** Refused for good: trying the same again is of no use. */
export const isRefusal = (failure: unknown) => {
  const status = replyStatus(failure);
  return status >= 400 && status < 500 && status !== 408 && status !== 429;
};
