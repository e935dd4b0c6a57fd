import type { Id } from '@/api/common/types';
import { UPLOAD_TIMEOUT_MS } from '@/api/common/upload';
import { appendFile } from '@/core/files/deviceFiles';
import type { LocalFile } from '@/core/files/files';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asList, asNothing } from '@/core/server/reply';

export interface NewsItem {
  id: Id;
  title: string;
  text?: string | null;
  /** Once an administrator has accepted it. */
  is_accepted?: boolean;
  /** Hidden from users. */
  is_blocked?: boolean;
}

export const getEvents = (params: Record<string, string> = {}) => api.get('events/', { params }).then(asList<NewsItem>);

/** The server takes the texts of a news item from the query, and only its picture from the form. */
export async function createEvent(
  { title, text }: { title: string; text: string },
  { uri, fileName, mimeType }: LocalFile,
) {
  const form = new FormData();
  await appendFile(form, 'image', { uri, name: fileName || 'image.jpg', type: mimeType || 'image/jpeg' });
  await api.post('events/', form, { params: { title, text }, timeout: UPLOAD_TIMEOUT_MS });
}

export const eventAction = (id: Id, action: 'accept' | 'block' | 'unblock') =>
  api
    .patch(path`events/${id}/${action}`, undefined, { waits: action === 'accept' ? undefined : 'Новость' })
    .then(asNothing);
