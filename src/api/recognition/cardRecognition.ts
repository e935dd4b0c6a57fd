import type { Id } from '@/api/common/types';
import { type LocalFile, makeFileForm } from '@/core/files/files';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { poll, readJob } from './recognition';

const POLL_SECONDS = 2;
const MOST_POLLS = 90;

/** What a photo of a nameplate, a passport or a product says about one record. */
export interface CardRecognitionResult {
  /** By the record's field names, as the server read them. */
  fields: Record<string, unknown>;
  warnings: string[];
  /** Why nothing was recognised. */
  error: string | null;
}

const failed = (error: string): CardRecognitionResult => ({ fields: {}, warnings: [], error });

/**
 * Reads a photo or a scan into the fields of a form, and tells the seconds waited so far. Unlike other recognitions, it
 * ends with the first call that fails.
 */
export async function recognizeCard(
  org: Id,
  kind: string,
  file: LocalFile,
  onProgress?: (seconds: number) => void,
  signal?: AbortSignal,
): Promise<CardRecognitionResult> {
  const cards = path`organizations/${org}/recognitions/card`;
  const form = await makeFileForm(file);
  const { data } = await api.post<{ job_id?: Id } | null>(`${cards}/${path`${kind}`}/submit`, form, {
    timeout: 60_000,
    harmless: true,
  });
  if (!data?.job_id) return failed('Сервер не принял файл на распознавание.');
  const url = `${cards}/status/${path`${data.job_id}`}`;
  const job = await poll({
    everyMs: POLL_SECONDS * 1000,
    ask: async (round) => {
      onProgress?.(round * POLL_SECONDS);
      const state = await readJob<Partial<CardRecognitionResult>>(url);
      return state?.status === 'processing' ? undefined : (state ?? {});
    },
    mayGoOn: (round) => round < MOST_POLLS,
    signal,
  });
  if (!job) return failed('Распознавание не завершилось за 3 минуты — попробуйте ещё раз.');
  if (job.status === 'error') return failed(job.error || 'Не удалось распознать — попробуйте ещё раз.');
  const { fields, warnings, error } = job.result ?? {};
  return { fields: fields ?? {}, warnings: Array.isArray(warnings) ? warnings : [], error: error ?? null };
}
