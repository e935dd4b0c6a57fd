import { getDocumentAsync } from 'expo-document-picker';
import type { LocalFile } from '@/core/files/files';
import { type PickOptions, pickMedia } from '@/core/files/pickMedia';

const OFFICE = 'application/vnd.openxmlformats-officedocument';
const images = ['image/jpeg', 'image/png'];
const documents = [...images, 'application/pdf'];

/** What the document picker offers, as MIME types. */
export const PICKER_TYPES = {
  images,
  documents,
  registries: [...documents, `${OFFICE}.wordprocessingml.document`, `${OFFICE}.spreadsheetml.sheet`],
};

async function pickPhoto(source: PickOptions['source']): Promise<LocalFile | null> {
  const [photo] = await pickMedia({ source, quality: 0.8 });
  return photo ?? null;
}

// Each gives nothing when the user cancels or refuses.
export const pickCameraPhoto = () => pickPhoto('camera');
export const pickGalleryPhoto = () => pickPhoto('library');

async function pickDocuments(type: string[] | undefined, multiple: boolean): Promise<LocalFile[]> {
  const { assets } = await getDocumentAsync({ type, multiple, copyToCacheDirectory: true, base64: false });
  return (assets ?? []).map(({ uri, name, mimeType }) => ({ uri, fileName: name, mimeType }));
}

/** Picks several files at once; of any kind unless told otherwise. */
export const pickDocumentFiles = (types?: string[]) => pickDocuments(types, true);

export async function pickDocumentFile(types = PICKER_TYPES.documents): Promise<LocalFile | null> {
  const [file] = await pickDocuments(types, false);
  return file ?? null;
}

export const isPdfFile = (fileName?: string | null, mimeType?: string | null) =>
  fileName?.toLowerCase().endsWith('.pdf') || mimeType?.toLowerCase() === 'application/pdf';

/** Whether the photo viewer can show a file, by its name, its address or its bare extension. */
export const isPictureFile = (name?: string | null) => /(^|\.)(jpe?g|png|webp|hei[cf])(\?.*)?$/i.test(name ?? '');
