import { RecordingPresets, useAudioRecorder } from 'expo-audio';
import { useEffect, useState } from 'react';
import { useIsShown } from '@/core/screen/shown';
import { createRecording, type RecordingState } from './recording';

/** Records the microphone and gives the recording as base64 text. Leaving the screen cancels it. */
export function useVoiceRecorder() {
  const device = useAudioRecorder(RecordingPresets.HIGH_QUALITY);
  const [state, setState] = useState<RecordingState>({ recording: false, seconds: 0 });
  const [controls] = useState(() =>
    createRecording(device, (change) => setState((before) => ({ ...before, ...change }))),
  );
  const isShown = useIsShown();
  useEffect(() => (isShown ? () => void controls.cancel() : undefined), [controls, isShown]);
  return { ...state, ...controls };
}
