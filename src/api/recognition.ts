import type { LocalFile } from '@/core/files';
import { api } from '@/core/http';
import { path } from '@/core/path';
import { replyStatus } from '@/core/transport';
import type { Id } from './types';
import { upload } from './upload';

const POLL_EVERY_MS = 2500;
const POLL_TIMEOUT_MS = 20_000;

interface JobState<T> {
  status?: 'processing' | 'done' | 'error';
  result?: T | null;
  error?: string | null;
}

/** How a job ended: with what it found, or with the server's word on why it found nothing. */
export type Recognition<T> = { result: T } | { result?: undefined; error?: string | null };

/** Waits, but no longer than its owner does. */
const pause = (ms: number, signal?: AbortSignal) =>
  new Promise<void>((resolve) => {
    const end = () => {
      clearTimeout(timer);
      signal?.removeEventListener('abort', end);
      resolve();
    };
    const timer = setTimeout(end, ms);
    signal?.addEventListener('abort', end);
  });

/** A poll that fails tells nothing about the job, unless the server no longer knows it. */
async function stateOf<T>(url: string) {
  try {
    return (await api.get<JobState<T> | null>(url, { timeout: POLL_TIMEOUT_MS })).data;
  } catch (failure) {
    if (replyStatus(failure) === 404) throw new Error('Задача распознавания потеряна — попробуйте ещё раз');
    return null;
  }
}

/**
 * Lets the server recognise a file. That takes it up to some minutes, so it works on a job of its own, which is asked
 * for its state until it ends. `signal` ends the asking with the screen that wanted it: the promise then fails, and
 * whoever stopped it has nothing to show.
 */
export async function recognizeFile<T>(
  base: string,
  file: LocalFile,
  minutes: number,
  signal?: AbortSignal,
): Promise<Recognition<T>> {
  const stopIfEnded = () => {
    if (signal?.aborted) throw new Error('Распознавание остановлено');
  };
  const { data } = await upload<{ job_id?: Id } | null>(`${base}/recognize-file/submit`, file);
  if (!data?.job_id) throw new Error('Сервер не вернул идентификатор задачи распознавания');
  const job = `${base}/recognize-file/status/${path`${data.job_id}`}`;
  const deadline = Date.now() + minutes * 60_000;
  do {
    stopIfEnded();
    await pause(POLL_EVERY_MS, signal);
    stopIfEnded();
    const state = await stateOf<T>(job);
    stopIfEnded();
    if (state?.status === 'done' && state.result) return { result: state.result };
    if (state?.status === 'error') return { error: state.error };
  } while (Date.now() <= deadline);
  throw new Error(`Распознавание не завершилось за ${minutes} минут — попробуйте ещё раз`);
}
