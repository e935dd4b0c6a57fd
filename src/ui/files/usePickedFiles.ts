import { useState } from 'react';
import type { LocalFile } from '@/core/files/files';
import { pickMedia } from '@/core/files/pickMedia';
import { detailFromError } from '@/core/server/errors';
import { pickDocumentFiles } from './fileSources';

const MOST_PHOTOS = 10;

/** A file that was picked twice stands once. */
function withoutTwins(files: LocalFile[]): LocalFile[] {
  const seen = new Set<string>();
  return files.filter(({ fileName, uri }) => {
    const key = fileName || uri;
    return !seen.has(key) && seen.add(key);
  });
}

/** The files that a user gathers for a recognition, by several picks. `showError` takes a form's red line. */
export function usePickedFiles(showError: (text: string | undefined) => void) {
  const [files, setFiles] = useState<LocalFile[]>([]);
  const add = async (pick: () => Promise<LocalFile[]>, fail: string) => {
    showError(undefined);
    try {
      const picked = await pick();
      setFiles((before) => withoutTwins([...before, ...picked]));
    } catch (failure) {
      showError(detailFromError(failure, fail));
    }
  };
  return {
    files,
    /** Of any kind unless some MIME types are given. */
    addDocuments: (types?: string[]) => add(() => pickDocumentFiles(types), 'Не удалось выбрать файлы'),
    addPhotos: () =>
      add(() => pickMedia({ allowsMultiple: true, multipleLimit: MOST_PHOTOS }), 'Не удалось выбрать фото'),
    remove: (file: LocalFile) => setFiles((before) => before.filter((other) => other !== file)),
    clear: () => setFiles([]),
  };
}
