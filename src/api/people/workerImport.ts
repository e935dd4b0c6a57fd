import type { IsoDate, Roubles } from '@/api/common/types';
import { fileTitle, recognizeFile } from '@/api/recognition/recognition';
import type { FailedFile } from '@/api/recognition/recognizeEach';
import type { LocalFile } from '@/core/files/files';
import { api } from '@/core/server/http';

const BASE = 'timesheet_workers/import';
const RECOGNITION_MINUTES = 8;

/** What was read about a person, by field names: texts, or numbers as the server gives them. */
export type WorkerFields = Record<string, string | number | null | undefined>;

export interface WorkerFileRecognition {
  file_name: string;
  people: { fields?: WorkerFields | null; warnings?: string[] | null }[];
  /** Why the file gave nothing. */
  error: string | null;
}

/** One person found in one file. */
export interface WorkerRecognition {
  file_name: string;
  fields: WorkerFields;
  warnings: string[];
}

/** One person with all that the files say about them. */
export interface WorkerCandidate {
  suggested_fields?: WorkerFields | null;
  source_files?: string[] | null;
  warnings?: string[] | null;
}

export interface WorkerImportRecord {
  name: string;
  phone_number: string;
  surname: string | null;
  patronymic: string | null;
  birth_year: number | null;
  email: string | null;
  snils: string | null;
  passport_series: string | null;
  passport_number: string | null;
  passport_issued_by: string | null;
  passport_issue_date: IsoDate | null;
  registration_address: string | null;
  payment_type: string;
  hourly_rate: Roubles | null;
}

export interface WorkerImportResult {
  created: unknown[];
  /** `index` counts the workers that were sent, from 0. */
  errors: { index: number; detail: string }[];
}

/** Finds the people of a file. One that can't be read comes back empty, with the reason in `error`. */
export async function recognizeWorkerFile(file: LocalFile, signal?: AbortSignal): Promise<WorkerFileRecognition> {
  const found = await recognizeFile<Partial<WorkerFileRecognition>>(BASE, file, RECOGNITION_MINUTES, signal);
  const { file_name, people, error } = found.result ?? { error: found.error || 'Не удалось распознать документ' };
  return { file_name: file_name || fileTitle(file), people: people ?? [], error: error || null };
}

/** Makes one candidate of all that was found about one person. */
export async function groupWorkerRecognitions(recognitions: WorkerRecognition[]) {
  const { data } = await api.post<{ candidates?: WorkerCandidate[]; failed_files?: FailedFile[] } | null>(
    `${BASE}/group`,
    { recognitions },
    { timeout: 60_000, harmless: true },
  );
  return { candidates: data?.candidates ?? [], failed_files: data?.failed_files ?? [] };
}

/** Never waits offline: only the reply tells who was created and who was refused. */
export async function confirmWorkerImport(workers: WorkerImportRecord[]): Promise<WorkerImportResult> {
  const { data } = await api.post<Partial<WorkerImportResult> | null>(
    `${BASE}/confirm`,
    { workers },
    { timeout: 120_000 },
  );
  return { created: data?.created ?? [], errors: data?.errors ?? [] };
}
