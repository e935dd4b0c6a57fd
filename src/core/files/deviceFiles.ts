import { createDownloadResumable, documentDirectory, makeDirectoryAsync } from 'expo-file-system/legacy';
import { isAvailableAsync, shareAsync } from 'expo-sharing';

const FOLDER = `${documentDirectory}sale-docs/`;

export interface FormFile {
  uri: string;
  name: string;
  type: string;
}

/** The phone reads the file itself from its address while sending the form. */
export async function appendFile(form: FormData, part: string, file: FormFile) {
  Reflect.apply(form.append, form, [part, file]);
  Object.assign(form, { getParts: () => Object.getPrototypeOf(form).getParts.call(form).map(withPlainName) });
}

interface FormPart {
  fieldName: string;
  /** Of a file. */
  name?: string;
  headers: Record<string, string>;
}

/**
 * React Native percent-encodes a file's whole name, and the server would store it so. A browser encodes only what would
 * end the name or its header, and never sends a folder.
 */
function withPlainName(part: FormPart): FormPart {
  if (part.name === undefined) return part;
  const name = part.name.replace(/[/\\]/g, '_').replace(/["\r\n]/g, encodeURIComponent);
  const disposition = `form-data; name="${part.fieldName}"; filename="${name}"`;
  return { ...part, headers: { ...part.headers, 'content-disposition': disposition } };
}

const makeFolder = () => makeDirectoryAsync(FOLDER, { intermediates: true }).catch(() => {});
const placeOf = (fileName: string) => `${FOLDER}${encodeURIComponent(fileName)}`;

export async function download(url: string, fileName: string, headers: Record<string, string>) {
  await makeFolder();
  // Plain downloadAsync never ends when the reply breaks off or the file can't be made.
  const file = await createDownloadResumable(url, placeOf(fileName), { headers }).downloadAsync();
  if (!file) throw new Error('The download was cancelled');
  return { status: file.status, uri: file.uri };
}

export async function offer(uri: string, title: string, mimeType: string) {
  if (await isAvailableAsync().catch(() => false)) await shareAsync(uri, { mimeType, dialogTitle: title });
}
