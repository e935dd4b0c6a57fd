import type { Id } from '@/api/common/types';
import { recognizeMaterialFile } from '@/api/materials/materialImport';
import type { LocalFile } from '@/core/files/files';
import { detailFromError } from '@/core/server/errors';

/** Recognition is slow and fails in many ways, so each run leaves its trace in the device's log. */
export async function recognizeDocument(org: Id, file: LocalFile, signal: AbortSignal) {
  const start = Date.now();
  const seconds = () => Math.round((Date.now() - start) / 1000);
  console.info('[импорт] распознавание: старт', file.fileName || file.uri, file.mimeType);
  try {
    const result = await recognizeMaterialFile(org, file, signal);
    console.info('[импорт] распознавание: ответ за', seconds(), 'с', result.items.length, result.error);
    return result;
  } catch (failure) {
    console.warn('[импорт] распознавание: ошибка за', seconds(), 'с —', detailFromError(failure, 'нет детали'));
    throw failure;
  }
}
