// Stand-ins for what only a phone has. `setup.ts` puts them in place; a test reads and steers them from here.
import { PermissionsAndroid } from 'react-native';

/** What a test sees of sound in calls. */
export const media = { tracks: [] as Track[], connections: [] as Connection[] };

/**
 * Stopping only sets a flag, so a test can still find the track in `media.tracks` and see that it
 * was released.
 */
class Track {
  enabled = true;
  stopped = false;
  stop() {
    this.stopped = true;
  }
}

interface Description {
  type: string;
  sdp: string;
}

/**
 * Connects to nothing: it lists itself in `media.connections`, and its listeners hear only what a
 * test tells them through `findCandidate` and `become`.
 */
class Connection {
  connectionState = 'new';
  remoteDescription?: Description;
  candidates: string[] = [];
  settings: object;
  /**
   * One listener for each type of event: a second one of the same type replaces the first.
   */
  private listeners = new Map<string, (event?: object) => void>();

  constructor(settings: object) {
    this.settings = settings;
    media.connections.push(this);
  }
  addEventListener(type: string, listener: (event?: object) => void) {
    this.listeners.set(type, listener);
  }
  /**
   * A null candidate is how WebRTC says that there are no more to come.
   */
  findCandidate(event: { candidate: object | null }) {
    this.listeners.get('icecandidate')?.(event);
  }
  /**
   * The state is set before the listener is called, because the event carries nothing and the
   * listener has to read the state from the connection.
   */
  become(state: RTCPeerConnectionState) {
    this.connectionState = state;
    this.listeners.get('connectionstatechange')?.();
  }
  addTrack() {}
  createOffer = async () => ({ type: 'offer', sdp: 'own offer' });
  createAnswer = async () => ({ type: 'answer', sdp: 'own answer' });
  async setLocalDescription() {}
  /**
   * The text "broken" makes it fail, and the description set before stays.
   */
  async setRemoteDescription(description: Description) {
    if (description.sdp === 'broken') throw new Error('Not a description');
    this.remoteDescription = description;
  }
  /**
   * Like a real connection, it refuses a candidate that comes before the remote description, so
   * early ones must be held back until that is set.
   */
  async addIceCandidate({ candidate }: { candidate: string }) {
    if (!this.remoteDescription || candidate === 'broken') throw new Error('The candidate is refused');
    this.candidates.push(candidate);
  }
  /**
   * Calls no listener, as a real connection fires no state change for its own `close`.
   */
  close() {
    this.connectionState = 'closed';
  }
}

export const webrtc = {
  RTCPeerConnection: Connection,
  mediaDevices: {
    getUserMedia: jest.fn(async () => {
      // Each request gives a new track, and both getters return that same one, so stopping it
      // through either shows in `media.tracks`.
      const track = new Track();
      media.tracks.push(track);
      return { getTracks: () => [track], getAudioTracks: () => [track] };
    }),
  },
};

/**
 * The listeners are not kept or called here; a test can take them from the calls that
 * `addEventListener` has recorded.
 */
export const callKeep = {
  setup: jest.fn(async () => false),
  setForegroundServiceSettings: jest.fn(),
  addEventListener: jest.fn((_event: string, _listener: (data: object) => void) => {}),
  displayIncomingCall: jest.fn(),
  setCurrentCallActive: jest.fn(),
  endCall: jest.fn(),
  backToForeground: jest.fn(),
};

/** Every permission is asked for and granted, unless a test says otherwise. */
export const permissions = {
  check: jest.spyOn(PermissionsAndroid, 'check').mockResolvedValue(false),
  request: jest.spyOn(PermissionsAndroid, 'request').mockResolvedValue('granted'),
};

/**
 * One object for all renders and tests of a file. Clearing the mocks doesn't restore `uri`, so a
 * test that sets it to null has to put it back.
 */
export const recorder = {
  uri: 'file:///recording.m4a' as string | null,
  prepareToRecordAsync: jest.fn(async () => {}),
  record: jest.fn(),
  stop: jest.fn(async () => {}),
};

export const player = { play: jest.fn(), pause: jest.fn(), seekTo: jest.fn(async () => {}), replace: jest.fn() };

export const audio = {
  RecordingPresets: { HIGH_QUALITY: {} },
  // Not granted yet but still askable, so code that checks first goes on to the request, which
  // grants it.
  getRecordingPermissionsAsync: async () => ({ granted: false, canAskAgain: true }),
  requestRecordingPermissionsAsync: jest.fn(async () => ({ granted: true })),
  setAudioModeAsync: jest.fn(async (_mode: { shouldRouteThroughEarpiece?: boolean }) => {}),
  useAudioRecorder: jest.fn(() => recorder),
  useAudioPlayer: jest.fn(() => player),
  useAudioPlayerStatus: jest.fn((): object => ({ isLoaded: true, playing: false, currentTime: 0, duration: 5 })),
};

/**
 * The same object at each render, so an effect that depends on it doesn't run again.
 */
const cameraPermission = { granted: true, canAskAgain: true, status: 'granted' };
const askCamera = async () => cameraPermission;

/** The camera draws nothing: a test finds it by its type, and fires `barcodeScanned` on it. */
export const camera = {
  CameraView: 'CameraView',
  useCameraPermissions: jest.fn(() => [cameraPermission, askCamera, askCamera]),
};
