import type { LocalFile } from '@/core/files/files';
import { withTechnicalDetail } from '@/core/server/errors';
import { fileTitle } from './recognition';

export interface FailedFile {
  file_name: string;
  error: string;
}

interface Progress {
  /** Gets the number of files handled so far. */
  onProgress: (done: number) => void;
  /** No file is sent any more once it has ended. */
  signal: AbortSignal;
}

/** Recognises files one after another; those that can't be read are listed, and the others go on. */
export async function recognizeEach<T extends { file_name: string; error: string | null }>(
  files: readonly LocalFile[],
  recognize: (file: LocalFile, signal: AbortSignal) => Promise<T>,
  { onProgress, signal }: Progress,
) {
  const found: T[] = [];
  const failed: FailedFile[] = [];
  for (const [index, file] of files.entries()) {
    try {
      const outcome = await recognize(file, signal);
      if (outcome.error) failed.push({ file_name: outcome.file_name, error: outcome.error });
      else found.push(outcome);
    } catch (failure) {
      const error = withTechnicalDetail(failure, 'Сервис распознавания недоступен');
      failed.push({ file_name: fileTitle(file), error });
    }
    if (signal.aborted) break;
    onProgress(index + 1);
  }
  return { found, failed };
}
