import { type LocalFile, makeFileForm } from '@/core/files/files';
import { api } from '@/core/server/http';
import { asNothing } from '@/core/server/reply';

/** What a phone picture or a scan may need on a mobile network. */
export const UPLOAD_TIMEOUT_MS = 180_000;

interface UploadOptions {
  /** Further fields of the form; those that hold nothing are left out. */
  fields?: Record<string, string | number | null | undefined>;
  params?: Record<string, string>;
}

/** Sends a picked file as the part "file" of a form. */
export const upload = async <T>(url: string, file: LocalFile, { fields, params }: UploadOptions = {}) =>
  api.post<T>(url, await makeFileForm(file, fields), { params, timeout: UPLOAD_TIMEOUT_MS });

/** Renames what was uploaded. The server takes the title in a form, as it took the file. */
export function retitle(url: string, title: string) {
  const form = new FormData();
  form.append('title', title);
  return api.patch(url, form).then(asNothing);
}
