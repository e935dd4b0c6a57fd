/*
 * Plays an app start by drawing a component that only calls the hook, then counts the toasts on
 * screen. The mark in storage outlives each drawing, which lets one start affect the next.
 */
import { screen } from '@testing-library/react-native';
import { draw, settle } from '@tests/draw';
import { launchCameraAsync } from 'expo-image-picker';
import { pickMedia } from './pickMedia';
import { useLostPhoto } from './useLostPhoto';

jest.mock('expo-image-picker', () => ({
  getCameraPermissionsAsync: async () => ({ granted: true, canAskAgain: true }),
  launchCameraAsync: jest.fn(),
}));

function Start() {
  useLostPhoto();
  return null;
}

async function startAnew() {
  const { unmount } = draw(<Start />);
  await settle();
  const told = screen.queryAllByText(/^Фото не сохранилось/).length;
  unmount();
  return told;
}

test('the start after an app that ended under the camera says so, once', async () => {
  // A camera that never answers stands for an app that was ended: the mark is set and never
  // removed. The first start reads and clears it, so the second tells nothing.
  jest.mocked(launchCameraAsync).mockReturnValue(new Promise(() => {}));
  void pickMedia({ source: 'camera' });
  await settle();
  expect([await startAnew(), await startAnew()]).toEqual([1, 0]);
});

// However the camera ends, even by failing, the mark is removed.
test.each([
  ['taken', async () => ({ canceled: false as const, assets: [] })],
  ['cancelled', async () => ({ canceled: true as const, assets: null })],
  ['failed', () => Promise.reject(new Error())],
])('nothing is told after a photo that was %s', async (_, answer) => {
  jest.mocked(launchCameraAsync).mockImplementation(answer);
  await pickMedia({ source: 'camera' }).catch(() => {});
  expect(await startAnew()).toBe(0);
});
