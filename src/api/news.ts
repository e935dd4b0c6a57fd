import { appendFile } from '@/core/deviceFiles';
import type { LocalFile } from '@/core/files';
import { api } from '@/core/http';
import { path } from '@/core/path';
import { asList, asNothing } from '@/core/reply';
import type { Id } from './types';
import { UPLOAD_TIMEOUT_MS } from './upload';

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
  api.patch(path`events/${id}/${action}`).then(asNothing);
