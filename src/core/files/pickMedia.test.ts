/*
 * Runs `pickMedia` through the phone's real picker code, with only expo-image-picker mocked. By
 * default permission is already granted and both pickers return no assets; a test overrides single
 * replies to set up a refusal or a picked file.
 */
import * as ImagePicker from 'expo-image-picker';
import { Linking } from 'react-native';
import { type PickOptions, pickMedia } from './pickMedia';

const allowed = { granted: true, canAskAgain: true };
const refusedForGood = { granted: false, canAskAgain: false };

jest.mock('expo-image-picker', () => ({
  getCameraPermissionsAsync: jest.fn(async () => allowed),
  getMediaLibraryPermissionsAsync: jest.fn(async () => allowed),
  requestCameraPermissionsAsync: jest.fn(),
  launchCameraAsync: jest.fn(async () => ({ assets: null })),
  launchImageLibraryAsync: jest.fn(async () => ({ assets: null })),
}));

// The phone's camera takes one kind at a time, so "all", which includes videos, is narrowed to
// filming.
test.each<[PickOptions['mediaTypes'], string]>([
  ['images', 'images'],
  ['videos', 'videos'],
  ['all', 'videos'],
])('asked for %s, the camera takes %s', async (mediaTypes, taken) => {
  await pickMedia({ source: 'camera', mediaTypes });
  expect(ImagePicker.launchCameraAsync).toHaveBeenLastCalledWith(expect.objectContaining({ mediaTypes: taken }));
});

// Pictures other than JPEG and PNG come out as JPEG, so the type and the last extension change
// together: "12.05.webp" keeps its "12.05". A missing name stays missing, and a video is left as
// it is.
test.each([
  ['IMG_1.HEIC', 'image/heic', 'IMG_1.jpg', 'image/jpeg'],
  ['фасад 12.05.webp', 'image/webp', 'фасад 12.05.jpg', 'image/jpeg'],
  ['scan.png', 'image/png', 'scan.png', 'image/png'],
  ['a.jpeg', 'image/jpeg', 'a.jpeg', 'image/jpeg'],
  [null, 'image/heic', undefined, 'image/jpeg'],
  ['clip.mov', 'video/quicktime', 'clip.mov', 'video/quicktime'],
])('%s (%s) from the gallery leaves as %s (%s)', async (fileName, mimeType, sentName, sentType) => {
  const type = mimeType.startsWith('video') ? 'video' : 'image';
  const asset = { uri: 'file:///cache/1', width: 1, height: 1, type, fileName, mimeType } as const;
  jest.mocked(ImagePicker.launchImageLibraryAsync).mockResolvedValueOnce({ canceled: false, assets: [asset] });
  expect(await pickMedia()).toEqual([{ uri: asset.uri, type, fileName: sentName, mimeType: sentType }]);
});

// Both cases start from a state that says no prompt can be shown. Settings open only if the answer
// to the new request says so too; if that answer grants access, the camera opens at once.
test.each([
  ['that shows no prompt any more, the settings open', refusedForGood, 1, 0],
  ['that was only a closed prompt, the phone asks again', allowed, 0, 1],
])('after a refusal %s', async (_, answer, opened, taken) => {
  const openSettings = jest.spyOn(Linking, 'openSettings').mockResolvedValue();
  openSettings.mockClear();
  // Earlier tests have launched the camera too, so their calls must be forgotten before counting.
  jest.mocked(ImagePicker.launchCameraAsync).mockClear();
  jest.mocked(ImagePicker.getCameraPermissionsAsync).mockResolvedValueOnce({ ...refusedForGood } as never);
  jest.mocked(ImagePicker.requestCameraPermissionsAsync).mockResolvedValueOnce({ ...answer } as never);
  await pickMedia({ source: 'camera' });
  expect(openSettings).toHaveBeenCalledTimes(opened);
  expect(ImagePicker.launchCameraAsync).toHaveBeenCalledTimes(taken);
});
