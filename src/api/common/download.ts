import { api } from '@/core/server/http';
import { asRecord } from '@/core/server/reply';

interface DownloadOptions {
  params?: object;
  timeout?: number;
  /** What the file is to hold, where that is more than an address can say. */
  body?: object;
}

/** Reads a file that the server makes at that moment. */
export const download = (url: string, { body, params, timeout }: DownloadOptions = {}) => {
  const options = { params, timeout, harmless: true, responseType: 'blob' } as const;
  return (body ? api.post<Blob>(url, body, options) : api.get<Blob>(url, options)).then(asRecord);
};
