import {
  type ImagePickerAsset,
  type ImagePickerOptions,
  launchCameraAsync,
  launchImageLibraryAsync,
} from 'expo-image-picker';

/** A larger canvas stays empty in Safari. */
const MOST_PIXELS = 16_000_000;

/** A browser hands a photo over as it was taken, several megabytes large: it is compressed here, as a phone does it. */
async function compress(picked: ImagePickerAsset, quality?: number): Promise<ImagePickerAsset> {
  if (picked.mimeType !== 'image/jpeg') return picked;
  // An image stands upright however the phone was held.
  const photo = new Image();
  photo.src = picked.uri;
  await photo.decode();
  const scale = Math.min(1, Math.sqrt(MOST_PIXELS / (photo.width * photo.height)));
  const canvas = document.createElement('canvas');
  canvas.width = Math.floor(photo.width * scale);
  canvas.height = Math.floor(photo.height * scale);
  canvas.getContext('2d')?.drawImage(photo, 0, 0, canvas.width, canvas.height);
  const smaller = await new Promise<Blob | null>((done) => canvas.toBlob(done, 'image/jpeg', quality));
  if (!smaller || smaller.size >= (picked.fileSize ?? Infinity)) return picked;
  URL.revokeObjectURL(picked.uri);
  return { ...picked, uri: URL.createObjectURL(smaller) };
}

const pickWith = (open: typeof launchCameraAsync) => async (options: ImagePickerOptions) => {
  const { assets } = await open(options);
  const photos: ImagePickerAsset[] = [];
  // One after another: a photo takes the memory of all its pixels meanwhile.
  for (const one of assets ?? []) photos.push(await compress(one, options.quality).catch(() => one));
  return photos;
};

// A browser asks for nothing before it opens either.
export const openCamera = pickWith(launchCameraAsync);
export const openLibrary = pickWith(launchImageLibraryAsync);
export const wasPickingCutOff = async () => false;
