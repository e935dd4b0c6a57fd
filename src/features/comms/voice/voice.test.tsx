/*
 * Tests the recorder hook and the voice message button against a mocked phone. The recorder tests
 * go through start and stop as a screen would, with fake time for the counter and a faked file
 * reading for the base64 text. Promises held open by a test stand for a slow microphone or a slow
 * read. The button tests set a player status, press, and look at which player methods were called.
 */
import { act, fireEvent, renderHook, screen } from '@testing-library/react-native';
import { draw, promised, settle } from '@tests/draw';
import { audio, player, recorder } from '@tests/phone';
import { base64SizeWarning } from './payloadSize';
import { useVoiceRecorder } from './useVoiceRecorder';
import { VoiceMessage } from './VoiceMessage';

/**
 * The blob can be empty, since Reader below answers the same whatever it is given.
 */
const readFile = jest.fn(async () => ({ blob: async () => ({}) }));

// Node has no reader of files. This one answers as a browser's does for a recording.
class Reader {
  /**
   * The codec parameter makes the prefix longer than a plain type would, and all of it up to the
   * comma must be gone from the result.
   */
  result = 'data:audio/webm;codecs=opus;base64,U09VTkQ=';
  onload = () => {};
  /**
   * Calls onload at once, so the handler has to be set before the reading begins.
   */
  readAsDataURL = () => this.onload();
}

beforeEach(() => {
  jest.useFakeTimers();
  jest.clearAllMocks();
  Object.assign(globalThis, { fetch: readFile, FileReader: Reader });
  // Clearing the mocks doesn't restore a plain field, and one case below sets this one to null.
  recorder.uri = 'file:///recording.m4a';
});
afterEach(() => jest.useRealTimers());

describe('the recorder', () => {
  test('counts while it records, gives the bare base64 text, and begins anew', async () => {
    const { result } = renderHook(useVoiceRecorder);
    // The second start finds the phase at "starting" and answers false, so the microphone is
    // opened once.
    await settle(() => Promise.all([result.current.start(), result.current.start()]));
    expect(recorder.record).toHaveBeenCalledTimes(1);
    act(() => jest.advanceTimersByTime(3000));
    await act(async () => expect(await result.current.stop()).toBe('U09VTkQ='));
    // Time goes on after the stop, but the interval is cleared: the count stays at 3 until the
    // next start sets it to 0.
    act(() => jest.advanceTimersByTime(3000));
    expect(result.current).toMatchObject({ recording: false, seconds: 3 });
    await settle(result.current.start);
    expect(result.current).toMatchObject({ recording: true, seconds: 0 });
  });

  // The first two cases fail in the start, so the stop finds nothing running and leaves that
  // message in place. The other three fail while the recording is being put away.
  test.each([
    [
      'Нужен доступ к микрофону',
      () => audio.requestRecordingPermissionsAsync.mockResolvedValueOnce({ granted: false }),
    ],
    ['Не удалось начать запись', () => recorder.prepareToRecordAsync.mockRejectedValueOnce(new Error())],
    ['Запись не сохранилась', () => Object.assign(recorder, { uri: null })],
    ['Не удалось остановить запись', () => recorder.stop.mockRejectedValueOnce(new Error())],
    ['Не удалось остановить запись', () => readFile.mockRejectedValueOnce(new Error())],
  ])('gives nothing and says "%s"', async (error, spoil) => {
    spoil();
    const { result } = renderHook(useVoiceRecorder);
    await settle(result.current.start);
    await act(async () => expect(await result.current.stop()).toBeUndefined());
    expect(result.current).toMatchObject({ recording: false, error });
  });

  test('frees a microphone that opens after its screen was left', async () => {
    const opening = promised<void>();
    recorder.prepareToRecordAsync.mockReturnValueOnce(opening.promise);
    const { result, unmount } = renderHook(useVoiceRecorder);
    await settle(result.current.start);
    // Cancels while the phase is still "starting", so there is no recording to end yet. Once the
    // microphone opens, the start sees that it is no longer wanted, and stops the device itself.
    unmount();
    await opening.resolve();
    expect(recorder.stop).toHaveBeenCalledTimes(1);
    expect(audio.setAudioModeAsync).toHaveBeenLastCalledWith({
      allowsRecording: false,
      playsInSilentMode: true,
      shouldRouteThroughEarpiece: false,
    });
  });

  test('starts only when the recording before has been read', async () => {
    const reading = promised<Awaited<ReturnType<typeof readFile>>>();
    // Holds the first recording's file open. The second start waits for that read, so record has
    // still been called once.
    readFile.mockReturnValueOnce(reading.promise);
    const { result } = renderHook(useVoiceRecorder);
    for (const step of ['start', 'stop', 'start'] as const) await settle(result.current[step]);
    expect(recorder.record).toHaveBeenCalledTimes(1);
    await reading.resolve({ blob: async () => ({}) });
    expect(result.current.recording).toBe(true);
  });
});

test('a frame may be exactly as long as the limit', () => {
  // The limit itself passes; one character more would give the warning.
  expect(base64SizeWarning('A'.repeat(4_000_000))).toBeUndefined();
});

// The fields of a row are laid over a loaded, paused player at 0 seconds. The empty list means
// that a press while loading does nothing.
test.each([
  [{ isLoaded: false, playbackState: 'buffering', duration: 0 }, 'Голосовое · 0:00', []],
  [{ isLoaded: false, playbackState: 'idle', duration: 0 }, 'Голосовое · 0:00', ['replace']],
  [{ isLoaded: false, playbackState: '', error: 'code 4', duration: 0 }, 'Голосовое · 0:00', ['replace']],
  [{ duration: Number.NaN }, 'Голосовое · 0:00', ['play']],
  [{ duration: 600, currentTime: 600 }, 'Голосовое · 10:00', ['play', 'seekTo']],
  [{ duration: 65.4, currentTime: 59.6, playing: true }, '1:00 / 1:05', ['pause']],
])('a voice message at %j reads "%s", and a press calls %j', async (status, text, calls) => {
  audio.useAudioPlayerStatus.mockReturnValue({ isLoaded: true, playing: false, currentTime: 0, ...status });
  draw(<VoiceMessage uri="https://host/voice.m4a" />);
  await settle();
  fireEvent.press(screen.getByText(text));
  // Lists the calls in the order of the player's fields, not of time: seekTo is called before
  // play, yet stands after it.
  expect(Object.entries(player).flatMap(([name, step]) => step.mock.calls.map(() => name))).toEqual(calls);
});
