import { type ImagePickerOptions, launchCameraAsync, launchImageLibraryAsync } from 'expo-image-picker';

// A browser asks for nothing before it opens either, and hands a file over as it is.
export const openCamera = async (options: ImagePickerOptions) => (await launchCameraAsync(options)).assets ?? [];
export const openLibrary = async (options: ImagePickerOptions) => (await launchImageLibraryAsync(options)).assets ?? [];
export const wasPickingCutOff = async () => false;
