import { setAudioModeAsync } from 'expo-audio';

const mode = {
  allowsRecording: false,
  /** Else a phone set to vibrate would mute voice messages. */
  playsInSilentMode: true,
  /** Else every change of the mode, by a recording too, turns the loudspeaker on. */
  shouldRouteThroughEarpiece: false,
};

/** The phone sets its sound as a whole, so what the rest of the app has asked for is said again. */
export const setSoundMode = (change: Partial<typeof mode>) => setAudioModeAsync({ ...Object.assign(mode, change) });
