import type { Id } from '@/api/common/types';
import { upload } from '@/api/common/upload';
import type { LocalFile } from '@/core/files/files';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { replyStatus } from '@/core/server/transport';

const POLL_EVERY_MS = 2500;
const POLL_TIMEOUT_MS = 20_000;

/** What the server says about a job that it works on. */
export interface RecognitionJobStatus<T> {
  status?: 'processing' | 'done' | 'error';
  result?: T | null;
  error?: string | null;
}

/** How a job ended: with what it found, or with the server's word on why it found nothing. */
type Recognition<T> = { result: T } | { result?: undefined; error?: string | null };

/** Ends a run with the view that wanted it. `whenShown` holds the run back while another screen covers that view. */
export type RunSignal = AbortSignal & { whenShown?: () => Promise<void> };

interface Polling<T> {
  everyMs: number;
  /** Asks once; gives nothing while there is no answer. Rounds count from 1. */
  ask: (round: number) => Promise<T | undefined>;
  /** Whether another round may follow one that gave nothing; `restedMs` of the time so far passed without asking. */
  mayGoOn: (round: number, restedMs: number) => boolean;
  signal?: RunSignal;
}

/** What a picked file is called towards its user. */
export const fileTitle = ({ fileName }: LocalFile) => fileName || 'файл';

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

function stopIfEnded(signal?: AbortSignal) {
  if (signal?.aborted) throw new Error('Распознавание остановлено');
}

/**
 * Asks about a job until there is an answer; gives nothing when it may not go on. Once its signal has ended it fails,
 * whatever is still on its way, and whoever ended it has nothing to show.
 */
export async function poll<T>({ everyMs, ask, mayGoOn, signal }: Polling<T>): Promise<T | undefined> {
  let restedMs = 0;
  for (let round = 1; ; round += 1) {
    stopIfEnded(signal);
    await pause(everyMs, signal);
    const due = Date.now();
    await signal?.whenShown?.();
    restedMs += Date.now() - due;
    stopIfEnded(signal);
    const answer = await ask(round);
    stopIfEnded(signal);
    if (answer !== undefined || !mayGoOn(round, restedMs)) return answer;
  }
}

/** One look at a job. */
export const readJob = <T>(url: string) =>
  api.get<RecognitionJobStatus<T> | null>(url, { timeout: POLL_TIMEOUT_MS }).then(({ data }) => data);

/** A failed look tells nothing about the job, unless the server no longer knows it. */
async function lookAt<T>(url: string): Promise<Recognition<T> | undefined> {
  const job = await readJob<T>(url).catch((failure: unknown) => {
    if (replyStatus(failure) === 404) throw new Error('Задача распознавания потеряна — попробуйте ещё раз');
    return null;
  });
  if (job?.status === 'done' && job.result) return { result: job.result };
  return job?.status === 'error' ? { error: job.error } : undefined;
}

/** Lets the server recognise a file: it works on a job of its own, which takes it up to some minutes. */
export async function recognizeFile<T>(
  base: string,
  file: LocalFile,
  minutes: number,
  signal?: AbortSignal,
): Promise<Recognition<T>> {
  const { data } = await upload<{ job_id?: Id } | null>(`${base}/recognize-file/submit`, file, { harmless: true });
  if (!data?.job_id) throw new Error('Сервер не вернул идентификатор задачи распознавания');
  const job = `${base}/recognize-file/status/${path`${data.job_id}`}`;
  const deadline = Date.now() + minutes * 60_000;
  const end = await poll({
    everyMs: POLL_EVERY_MS,
    ask: () => lookAt<T>(job),
    mayGoOn: (_, restedMs) => Date.now() - restedMs <= deadline,
    signal,
  });
  if (!end) throw new Error(`Распознавание не завершилось за ${minutes} минут — попробуйте ещё раз`);
  return end;
}
