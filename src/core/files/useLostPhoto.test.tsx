import { screen } from '@testing-library/react-native';
import { draw, settle } from '@tests/draw';
import { getPendingResultAsync } from 'expo-image-picker';
import { useLostPhoto } from './useLostPhoto';

jest.mock('expo-image-picker', () => ({ getPendingResultAsync: jest.fn() }));

function Start() {
  useLostPhoto();
  return null;
}

test.each([
  ['nothing', async () => null, 0],
  ['a photo', async () => ({ canceled: false as const, assets: [] }), 1],
  ['a photo that can no longer be read', () => Promise.reject(new Error()), 1],
])('a start that finds %s from before', async (_, pending, told) => {
  jest.mocked(getPendingResultAsync).mockImplementation(pending);
  draw(<Start />);
  await settle();
  expect(screen.queryAllByText(/^Фото не сохранилось/)).toHaveLength(told);
});
