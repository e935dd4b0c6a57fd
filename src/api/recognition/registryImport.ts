import type { Id } from '@/api/common/types';
import type { LocalFile } from '@/core/files/files';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { fileTitle, recognizeFile } from './recognition';

export type RegistryImportKind = 'equipment' | 'tool' | 'counterparty';

/** One record that stands in a file: a machine, a tool, a firm. */
export interface RegistryEntity {
  /** By the record's field names, as the server read them. */
  fields?: Record<string, unknown> | null;
  warnings?: string[] | null;
}

export interface RegistryRecognition {
  file_name: string;
  entities: RegistryEntity[];
  /** Why the file gave nothing. */
  error: string | null;
}

export interface RegistryImportResult {
  created: unknown[];
  errors: unknown[];
}

/** Finds the records that a file lists. One that can't be read comes back empty, with the reason in `error`. */
export async function recognizeRegistryFile(
  org: Id,
  kind: RegistryImportKind,
  file: LocalFile,
  signal?: AbortSignal,
): Promise<RegistryRecognition> {
  const base = path`organizations/${org}/imports/${kind}`;
  const found = await recognizeFile<Partial<RegistryRecognition>>(base, file, 8, signal);
  const { file_name, entities, error } = found.result ?? { error: found.error || 'Не удалось распознать документ' };
  return {
    file_name: file_name || fileTitle(file),
    entities: Array.isArray(entities) ? entities : [],
    error: error || null,
  };
}

/** Creates the records that the user chose. It never waits offline: only its reply tells which of them were refused. */
export async function confirmRegistryImport(
  org: Id,
  kind: RegistryImportKind,
  items: Record<string, string>[],
): Promise<RegistryImportResult> {
  const { data } = await api.post<Partial<RegistryImportResult> | null>(
    path`organizations/${org}/imports/${kind}/confirm`,
    { items },
  );
  const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);
  return { created: listOf(data?.created), errors: listOf(data?.errors) };
}
