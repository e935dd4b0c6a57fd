import { type LocalFile, makeFileForm } from '@/core/files/files';
import { api, type CallOptions } from '@/core/server/http';
import { asNothing } from '@/core/server/reply';

/** What a phone picture or a scan may need on a mobile network. */
export const UPLOAD_TIMEOUT_MS = 180_000;

interface UploadOptions extends Pick<CallOptions, 'params' | 'token' | 'timeout' | 'harmless'> {
  /** Further fields of the form; those that hold nothing are left out. */
  fields?: Record<string, string | number | null | undefined>;
}

/** Sends a picked file as the part "file" of a form. */
export const upload = async <T>(url: string, file: LocalFile, { fields, ...options }: UploadOptions = {}) =>
  api.post<T>(url, await makeFileForm(file, fields), { timeout: UPLOAD_TIMEOUT_MS, ...options });

/** Renames what was uploaded. The server takes the title in a form, as it took the file. */
export function retitle(url: string, title: string) {
  const form = new FormData();
  form.append('title', title);
  return api.patch(url, form).then(asNothing);
}
