/*
 * Importing the call provider must not load the native library; the mock throws on loading.
 */
import './CallProvider';
import { createConnection } from './webrtc';

jest.mock('react-native-webrtc', () => {
  throw new Error('The library is being loaded');
});

test('the library is loaded by the first call, not by the start of the app', () => {
  expect(() => createConnection([])).toThrow('The library is being loaded');
});
