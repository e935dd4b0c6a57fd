import * as ImagePicker from 'expo-image-picker';
import { askPermission } from './permission';

type Picked = ImagePicker.ImagePickerAsset;

/** The phone compresses every picture, all but a PNG into a JPEG, and leaves it its old name and type. */
function asCompressed(picked: Picked): Picked {
  if (picked.type !== 'image' || ['image/jpeg', 'image/png'].includes(picked.mimeType ?? '')) return picked;
  return { ...picked, fileName: picked.fileName?.replace(/(\.\w+)?$/, '.jpg'), mimeType: 'image/jpeg' };
}

/** The phone's camera either films or takes a photo: where a video is welcome, it films. */
export async function openCamera(options: ImagePicker.ImagePickerOptions): Promise<Picked[]> {
  if (!(await askPermission(ImagePicker.getCameraPermissionsAsync, ImagePicker.requestCameraPermissionsAsync)))
    return [];
  const mediaTypes: ImagePicker.MediaType = options.mediaTypes?.includes('videos') ? 'videos' : 'images';
  const { assets } = await ImagePicker.launchCameraAsync({ ...options, mediaTypes });
  return (assets ?? []).map(asCompressed);
}

export async function openLibrary(options: ImagePicker.ImagePickerOptions): Promise<Picked[]> {
  const { getMediaLibraryPermissionsAsync, requestMediaLibraryPermissionsAsync } = ImagePicker;
  if (!(await askPermission(getMediaLibraryPermissionsAsync, requestMediaLibraryPermissionsAsync))) return [];
  const { assets } = await ImagePicker.launchImageLibraryAsync(options);
  return (assets ?? []).map(asCompressed);
}
