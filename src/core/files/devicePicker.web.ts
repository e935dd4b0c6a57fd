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
  const photo = await (await fetch(picked.uri)).blob();
  const drawn = await createImageBitmap(photo);
  const scale = Math.min(1, Math.sqrt(MOST_PIXELS / (drawn.width * drawn.height)));
  const canvas = document.createElement('canvas');
  canvas.width = Math.floor(drawn.width * scale);
  canvas.height = Math.floor(drawn.height * scale);
  canvas.getContext('2d')?.drawImage(drawn, 0, 0, canvas.width, canvas.height);
  drawn.close();
  const smaller = await new Promise<Blob | null>((done) => canvas.toBlob(done, 'image/jpeg', quality));
  return smaller && smaller.size < photo.size ? { ...picked, uri: URL.createObjectURL(smaller) } : picked;
}

const pickWith = (open: typeof launchCameraAsync) => async (options: ImagePickerOptions) => {
  const { assets } = await open(options);
  return Promise.all((assets ?? []).map((one) => compress(one, options.quality).catch(() => one)));
};

// A browser asks for nothing before it opens either.
export const openCamera = pickWith(launchCameraAsync);
export const openLibrary = pickWith(launchImageLibraryAsync);
export const wasPickingCutOff = async () => false;
