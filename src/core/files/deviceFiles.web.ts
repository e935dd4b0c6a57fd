/*
 * A browser's form takes bytes rather than an address, so a file is first fetched into a blob; a
 * download likewise becomes an object URL, which a link saves.
 */
import type { FormFile } from './deviceFiles';

export async function appendFile(form: FormData, part: string, { uri, name, type }: FormFile) {
  const content = await (await fetch(uri)).blob();
  form.append(part, new Blob([content], { type }), name);
}

export async function download(url: string, _fileName: string, headers: Record<string, string>) {
  const reply = await fetch(url, { headers });
  // A failed reply gives an empty address, so callers check the status first.
  return { status: reply.status, uri: reply.ok ? URL.createObjectURL(await reply.blob()) : '' };
}

/** The browser saves the file under its name. */
export async function offer(uri: string, title: string, _mimeType: string) {
  const link = document.createElement('a');
  link.href = uri;
  link.download = title;
  link.click();
}
