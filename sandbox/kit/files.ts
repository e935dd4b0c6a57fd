import type { Context, Hono } from 'hono';
import { getMimeType } from 'hono/utils/mime';
import { find, newId } from './collection';
import type { Row } from './db';
import { sendDocx } from './docx';
import { invalid, notFound } from './errors';

// Files that users sent. They go with the process, as all records do.
const sent = new Map<string, File>();

/** Keeps a file, and gives its address. It ends as the file's name does, by which the app tells what it is. */
export function storeFile(file: File) {
  const id = newId('file') + (/\.\w+$/.exec(file.name)?.[0].toLowerCase() ?? '');
  sent.set(id, file);
  return `/api/files/${id}`;
}

/** Takes in the form of an upload: its fields, and the file under the names that records keep. */
export async function receiveFile(c: Context) {
  const { file, ...fields } = await c.req.parseBody();
  if (!file || typeof file === 'string' || Array.isArray(file)) throw invalid('Приложите файл');
  return { ...fields, source_file_name: file.name, source_file_url: storeFile(file) };
}

/** The address of a demo picture: a sheet with a title on it. It stands for a photo, and is named like one. */
export const sheetUrl = (title: string) => `/api/files/sheet.png?title=${encodeURIComponent(title)}`;

const sheet = (title: string) => `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 300 300">
<rect width="300" height="300" fill="#dfe5ea"/><rect x="40" y="30" width="220" height="240" fill="#fff"/>
<text x="150" y="90" font-family="sans-serif" font-size="15" text-anchor="middle">${title.replace(/[<&]/g, '')}</text>
<path d="M65 130h170M65 155h170M65 180h170M65 205h110" stroke="#9aa7b2" stroke-width="5"/></svg>`;

/** Pictures and documents open without a bearer, by their address alone. */
export function addFiles(api: Hono) {
  api.get('/files/sheet.png', (c) => {
    c.header('Content-Type', 'image/svg+xml');
    return c.body(sheet(c.req.query('title') ?? ''));
  });
  api.get('/files/:id', (c) => {
    const file = sent.get(c.req.param('id'));
    if (!file) throw notFound();
    // The sender may have called it anything.
    return c.body(file.stream(), 200, { 'Content-Type': getMimeType(file.name) ?? 'application/octet-stream' });
  });
}

/** Leads from a document's own address to its file. */
export const addDocumentFiles = (api: Hono, path: string, documents: Row[]) =>
  api.get(`${path}/:id/file`, (c) => c.redirect(String(find(documents, c.req.param('id')).source_file_url)));

/** A printed form, as the end of its address asks for: one page, with nothing but a title, but a real file. */
export const printed = (c: Context) =>
  c.req.path.endsWith('.docx')
    ? sendDocx(c, ['Печатная форма'])
    : c.body(
        `%PDF-1.4
1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj
2 0 obj<</Type/Pages/Kids[3 0 R]/Count 1>>endobj
3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]>>endobj
trailer<</Root 1 0 R>>`,
        200,
        { 'Content-Type': 'application/pdf' },
      );
