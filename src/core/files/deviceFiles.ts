import { documentDirectory, downloadAsync, makeDirectoryAsync } from 'expo-file-system/legacy';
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
}

const makeFolder = () => makeDirectoryAsync(FOLDER, { intermediates: true }).catch(() => {});
const placeOf = (fileName: string) => `${FOLDER}${encodeURIComponent(fileName)}`;

export async function download(url: string, fileName: string, headers: Record<string, string>) {
  await makeFolder();
  const { status, uri } = await downloadAsync(url, placeOf(fileName), { headers });
  return { status, uri };
}

export async function offer(uri: string, title: string, mimeType: string) {
  if (await isAvailableAsync().catch(() => false)) await shareAsync(uri, { mimeType, dialogTitle: title });
}
