import * as ImagePicker from 'expo-image-picker';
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

const KINDS: Record<NonNullable<PickOptions['mediaTypes']>, ImagePicker.MediaType[]> = {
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
  const fromCamera = source === 'camera';
  const { granted } = fromCamera
    ? await ImagePicker.requestCameraPermissionsAsync()
    : await ImagePicker.requestMediaLibraryPermissionsAsync();
  if (!granted) return [];

  const wanted = { mediaTypes: KINDS[mediaTypes], quality };
  const picked = fromCamera
    ? await ImagePicker.launchCameraAsync(wanted)
    : await ImagePicker.launchImageLibraryAsync({
        ...wanted,
        allowsMultipleSelection: allowsMultiple,
        selectionLimit: allowsMultiple ? multipleLimit : 1,
      });
  return (picked.assets ?? []).map(({ uri, fileName, mimeType, type }) => ({
    uri,
    fileName,
    mimeType,
    type: type === 'image' || type === 'video' ? type : mimeType?.startsWith('video') ? 'video' : 'image',
  }));
}
