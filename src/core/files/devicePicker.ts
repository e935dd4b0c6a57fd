import AsyncStorage from '@react-native-async-storage/async-storage';
import * as ImagePicker from 'expo-image-picker';
import { askPermission } from './permission';

type Picked = ImagePicker.ImagePickerAsset;

/** The phone compresses every picture, all but a PNG into a JPEG, and leaves it its old name and type. */
function asCompressed(picked: Picked): Picked {
  if (picked.type !== 'image' || ['image/jpeg', 'image/png'].includes(picked.mimeType ?? '')) return picked;
  return { ...picked, fileName: picked.fileName?.replace(/(\.\w+)?$/, '.jpg'), mimeType: 'image/jpeg' };
}

const OPEN_KEY = 'crm_photo_picker_open';

const markClosed = () => AsyncStorage.removeItem(OPEN_KEY).catch(() => {});

/** Android may end the app while the camera or the gallery is in front. The mark stays then, for the next start. */
async function pickWith(open: () => Promise<ImagePicker.ImagePickerResult>): Promise<Picked[]> {
  await AsyncStorage.setItem(OPEN_KEY, 'yes').catch(() => {});
  const { assets } = await open().finally(markClosed);
  return (assets ?? []).map(asCompressed);
}

/** Whether the app was ended while the user was taking or choosing a photo. It is told once. */
export async function wasPickingCutOff(): Promise<boolean> {
  const mark = await AsyncStorage.getItem(OPEN_KEY).catch(() => null);
  if (mark) await markClosed();
  return Boolean(mark);
}

/** The phone's camera either films or takes a photo: where a video is welcome, it films. */
export async function openCamera(options: ImagePicker.ImagePickerOptions): Promise<Picked[]> {
  if (!(await askPermission(ImagePicker.getCameraPermissionsAsync, ImagePicker.requestCameraPermissionsAsync)))
    return [];
  const mediaTypes: ImagePicker.MediaType = options.mediaTypes?.includes('videos') ? 'videos' : 'images';
  return pickWith(() => ImagePicker.launchCameraAsync({ ...options, mediaTypes }));
}

export async function openLibrary(options: ImagePicker.ImagePickerOptions): Promise<Picked[]> {
  const { getMediaLibraryPermissionsAsync, requestMediaLibraryPermissionsAsync } = ImagePicker;
  if (!(await askPermission(getMediaLibraryPermissionsAsync, requestMediaLibraryPermissionsAsync))) return [];
  return pickWith(() => ImagePicker.launchImageLibraryAsync(options));
}
