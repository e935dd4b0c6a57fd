import { PermissionsAndroid } from 'react-native';
import { askAndroid } from '@/core/files/permission';

/** Loaded at the first call: most starts of the app never need it. */
const webrtc = (): typeof import('react-native-webrtc') => require('react-native-webrtc');

export async function openMicrophone() {
  const { RECORD_AUDIO } = PermissionsAndroid.PERMISSIONS;
  const isAllowed = await askAndroid(RECORD_AUDIO, 'Доступ к микрофону', 'Микрофон нужен для звонков сотрудникам.');
  if (!isAllowed) throw new Error('Нет доступа к микрофону');
  return webrtc().mediaDevices.getUserMedia({ audio: true, video: false });
}

/** The phone plays the other side's sound by itself. */
export const createConnection = (iceServers: RTCIceServer[]) => new (webrtc().RTCPeerConnection)({ iceServers });
