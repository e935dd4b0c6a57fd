import { offer } from './deviceFiles';
import { safeFileName, typeByName } from './files';

/** Time for the browser to take the file before its memory is freed. */
const KEPT_MS = 60_000;

export function saveInWebEdition(content: Blob, fileName: string): boolean {
  const type = typeByName(fileName);
  const uri = URL.createObjectURL(new Blob([content], { type }));
  void offer(uri, safeFileName(fileName), type);
  setTimeout(() => URL.revokeObjectURL(uri), KEPT_MS);
  return true;
}
