/*
 * Has each file recognized through recognizeEach and flattens the replies into one list of people,
 * each with the name of its file. A file with two people thus gives two entries. The wrapper
 * around the request only adds log lines and passes results and failures on unchanged.
 */
import { recognizeWorkerFile, type WorkerRecognition } from '@/api/people/workerImport';
import { recognizeEach } from '@/api/recognition/recognizeEach';
import type { LocalFile } from '@/core/files/files';
import { detailFromError } from '@/core/server/errors';

const TAG = '[импорт людей]';

/** The people of some files, in their order, and the files that gave none. Each file is noted in the device's log. */
export async function findPeople(files: readonly LocalFile[], onProgress: (done: number) => void, signal: AbortSignal) {
  async function recognize(file: LocalFile) {
    const head = `${TAG} файл ${files.indexOf(file) + 1}`;
    const start = Date.now();
    const took = () => `за ${Math.round((Date.now() - start) / 1000)} с`;
    console.info(`${head} из ${files.length} — старт: ${file.fileName || file.uri}`);
    try {
      const result = await recognizeWorkerFile(file, signal);
      // A reply can carry an error without throwing, so both outcomes are told apart here.
      console.info(
        `${head} — ответ ${took()}: ${result.error ? `ошибка: ${result.error}` : `людей: ${result.people.length}`}`,
      );
      return result;
    } catch (failure) {
      // An aborted run isn't logged as a failure, yet the error is still thrown on.
      if (!signal.aborted) console.warn(`${head} — ошибка ${took()}: ${detailFromError(failure, 'нет детали')}`);
      throw failure;
    }
  }

  const { found, failed } = await recognizeEach(files, recognize, { onProgress, signal });
  const recognitions = found.flatMap(({ file_name, people }) =>
    people.map(
      ({ fields, warnings }): WorkerRecognition => ({ file_name, fields: fields ?? {}, warnings: warnings ?? [] }),
    ),
  );
  return { recognitions, failed };
}
