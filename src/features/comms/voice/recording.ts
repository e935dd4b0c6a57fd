import { type AudioRecorder, getRecordingPermissionsAsync, requestRecordingPermissionsAsync } from 'expo-audio';
import { assetToBase64 } from '@/core/files/base64';
import { askPermission } from '@/core/files/permission';
import { setSoundMode } from './soundMode';

export interface RecordingState {
  recording: boolean;
  /** Since the last start; it stays after a stop. */
  seconds: number;
  error?: string;
}

type Device = Pick<AudioRecorder, 'prepareToRecordAsync' | 'record' | 'stop' | 'uri'>;

/** The life of the recordings of one screen; `show` is told every change of their state. */
export function createRecording(device: Device, show: (change: Partial<RecordingState>) => void) {
  let phase: 'idle' | 'starting' | 'recording' = 'idle';
  let cancels = 0;
  let counter: ReturnType<typeof setInterval> | undefined;
  // There is one microphone and one file: a start waits until the recording before it is put away.
  let ending: Promise<unknown> = Promise.resolve();

  const release = async () => {
    try {
      await device.stop();
    } finally {
      await setSoundMode({ allowsRecording: false });
    }
  };
  const discard = () => release().catch(() => {});

  /** Opens the microphone; false when it is refused or no longer wanted. */
  async function open(isWanted: () => boolean) {
    await ending;
    const isAllowed = await askPermission(getRecordingPermissionsAsync, requestRecordingPermissionsAsync);
    if (!isAllowed) show({ error: 'Нужен доступ к микрофону' });
    if (!isAllowed || !isWanted()) return false;
    await setSoundMode({ allowsRecording: true });
    await device.prepareToRecordAsync();
    // A browser lets go of the microphone only when a recording stops, so even an unwanted one is begun.
    device.record();
    if (isWanted()) return true;
    await discard();
    return false;
  }

  async function start(): Promise<boolean> {
    if (phase !== 'idle') return false;
    phase = 'starting';
    show({ error: undefined });
    const cancelsBefore = cancels;
    const started = await open(() => cancels === cancelsBefore).catch(async () => {
      show({ error: 'Не удалось начать запись' });
      await discard();
      return false;
    });
    phase = started ? 'recording' : 'idle';
    if (!started) return false;
    let seconds = 0;
    show({ recording: true, seconds });
    counter = setInterval(() => {
      seconds += 1;
      show({ seconds });
    }, 1000);
    return true;
  }

  async function end<T>(putAway: () => Promise<T>) {
    if (phase !== 'recording') return undefined;
    phase = 'idle';
    clearInterval(counter);
    show({ recording: false });
    const result = putAway();
    ending = result;
    return result;
  }

  async function save() {
    try {
      await release();
      if (device.uri) return await assetToBase64(device.uri);
      show({ error: 'Запись не сохранилась' });
    } catch {
      show({ error: 'Не удалось остановить запись' });
    }
    return undefined;
  }

  return {
    /** Answers whether the recording runs. */
    start,
    /** Gives the recording as base64 text; nothing after a failure, or when none runs. */
    stop: () => end(save),
    /** Throws the recording away, also one that is only being started. */
    cancel: async () => {
      cancels += 1;
      await end(discard);
    },
  };
}
