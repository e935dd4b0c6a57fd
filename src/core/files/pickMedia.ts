/*
 * Fills in the defaults, opens the camera or the library, and cuts each result down to what an
 * upload needs plus a definite kind. Permission and file renaming are left to `./devicePicker`.
 */
import type { MediaType } from 'expo-image-picker';
import { openCamera, openLibrary } from './devicePicker';
import type { LocalFile } from './files';

export interface PickedMedia extends LocalFile {
  type: 'image' | 'video';
}

export interface PickOptions {
  source?: 'library' | 'camera';
  mediaTypes?: 'images' | 'videos' | 'all';
  quality?: number;
  allowsMultiple?: boolean;
  multipleLimit?: number;
}

export const cameraAvailable = true;

const KINDS: Record<NonNullable<PickOptions['mediaTypes']>, MediaType[]> = {
  images: ['images'],
  videos: ['videos'],
  all: ['images', 'videos'],
};

/** Takes a photo or lets the user pick some; nothing when it is refused or cancelled. */
export async function pickMedia(options: PickOptions = {}): Promise<PickedMedia[]> {
  const {
    source = 'library',
    mediaTypes = 'images',
    quality = 0.7,
    allowsMultiple = false,
    multipleLimit = 5,
  } = options;
  const wanted = { mediaTypes: KINDS[mediaTypes], quality };
  // The limit counts only when several may be chosen; otherwise it is 1, whatever `multipleLimit`
  // says.
  const picked =
    source === 'camera'
      ? await openCamera(wanted)
      : await openLibrary({
          ...wanted,
          allowsMultipleSelection: allowsMultiple,
          selectionLimit: allowsMultiple ? multipleLimit : 1,
        });
  // The picker's type can be absent or of another kind. Then a MIME type that begins with "video"
  // decides, and everything else is an image.
  return picked.map(({ uri, fileName, mimeType, type }) => ({
    uri,
    fileName,
    mimeType,
    type: type === 'image' || type === 'video' ? type : mimeType?.startsWith('video') ? 'video' : 'image',
  }));
}
