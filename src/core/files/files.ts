import { SERVER_URL, WEB_ROOT } from '@/core/server/config';
import { path } from '@/core/server/path';
import { refreshTokens } from '@/core/server/renewal';
import { getTokens } from '@/core/session/tokens';
import { appendFile, download, offer } from './deviceFiles';

export interface LocalFile {
  uri: string;
  fileName?: string | null;
  mimeType?: string | null;
}

const DOCX = 'application/vnd.openxmlformats-officedocument.wordprocessingml.document';
const XLSX = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

const MIME_TYPES: Record<string, string> = {
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  png: 'image/png',
  webp: 'image/webp',
  heic: 'image/heic',
  heif: 'image/heif',
  pdf: 'application/pdf',
  mp4: 'video/mp4',
  mp3: 'audio/mpeg',
  m4a: 'audio/mp4',
  wav: 'audio/wav',
  ogg: 'audio/ogg',
  webm: 'audio/webm',
};

/** The address of a media file that the server names by its path. */
export function mediaUrl(file?: string | null): string | undefined {
  if (!file) return undefined;
  return /^(https?|blob|data):/i.test(file) ? file : `${WEB_ROOT}/${file.replace(/^\//, '')}`;
}

/** What follows the last "." of a name, in lower case; the whole name when it has none. */
export const fileExtension = (name?: string | null) => (name ?? '').toLowerCase().replace(/^.*\./s, '');

export function guessType(name: string, { mimeType }: Pick<LocalFile, 'mimeType'>): string {
  const given = mimeType?.toLowerCase();
  return MIME_TYPES[fileExtension(name)] ?? (given && given !== 'application/octet-stream' ? given : 'image/jpeg');
}

/** The multipart form of an upload: the file itself, then the fields that hold something. */
export async function makeFileForm(file: LocalFile, fields: Record<string, string | number | null | undefined> = {}) {
  const name = file.fileName || `file_${Date.now()}.jpg`;
  const form = new FormData();
  await appendFile(form, 'file', { uri: file.uri, name, type: guessType(name, file) });
  for (const [field, value] of Object.entries(fields)) {
    if (value !== undefined && value !== null && value !== '') form.append(field, String(value));
  }
  return form;
}

/** The phone takes 255 bytes, and a Cyrillic letter is two. */
const MOST_NAME_BYTES = 200;

function cutName(name: string): string {
  const [ending = ''] = /\.\w{1,9}$/.exec(name) ?? [];
  const letters = [...name.slice(0, name.length - ending.length)].slice(0, MOST_NAME_BYTES);
  while (new TextEncoder().encode(letters.join('') + ending).length > MOST_NAME_BYTES) letters.pop();
  return letters.join('') + ending;
}

/** A name that can't lead out of its folder, and fits there. */
export const safeFileName = (name: string) =>
  cutName(
    name
      .replace(/[/\\]/g, '_')
      // biome-ignore lint/suspicious/noControlCharactersInRegex: these are what must go
      .replace(/[:*?"<>|\u0000-\u001f\u007f]/g, '')
      .replace(/^\.+/, ''),
  ) || 'file';

const DOCUMENT_TYPES: Record<string, string> = { pdf: 'application/pdf', xlsx: XLSX, csv: 'text/csv' };

export const typeByName = (name: string) => DOCUMENT_TYPES[fileExtension(name)] ?? DOCX;

/** Fetches a file of the server and hands it to the user: the share sheet on the phone, a saved file in a browser. */
export async function downloadServerFile(serverPath: string, fileName: string, mimeType?: string): Promise<string> {
  const fetchIt = (token: string) =>
    download(`${SERVER_URL}${serverPath}`, safeFileName(fileName), { Authorization: `Bearer ${token}` }).catch(
      (cause: unknown) => {
        // Some screens show the error's own text, and the phone's is in English.
        throw new Error('Не удалось скачать файл', { cause });
      },
    );
  const { access } = await getTokens();
  if (!access) throw new Error('Нужен вход в приложение');
  let file = await fetchIt(access);
  const mayRetry = file.status === 401 && (await refreshTokens(access).catch(() => false));
  if (mayRetry) file = await fetchIt((await getTokens()).access ?? access);
  if (file.status >= 400) throw new Error(`Не удалось скачать файл (HTTP ${file.status})`);
  await offer(file.uri, fileName, mimeType ?? typeByName(fileName));
  return file.uri;
}

/** A printed form of a sale document. */
export const downloadSaleForm = (org: string, id: string | number, form: string, extension: string, name?: string) =>
  downloadServerFile(
    `${path`organizations/${org}/materials/sale-documents/${id}/${form}`}.${extension}`,
    name ?? `${form}-${id}.${extension}`,
    extension === 'pdf' ? 'application/pdf' : DOCX,
  );
