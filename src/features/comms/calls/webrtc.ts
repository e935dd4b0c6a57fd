import { PermissionsAndroid } from 'react-native';

/** Loaded at the first call: most starts of the app never need it. */
const webrtc = (): typeof import('react-native-webrtc') => require('react-native-webrtc');

async function requestMicrophone() {
  const permission = PermissionsAndroid.PERMISSIONS.RECORD_AUDIO;
  if (await PermissionsAndroid.check(permission)) return;
  const answer = await PermissionsAndroid.request(permission, {
    title: 'Доступ к микрофону',
    message: 'Микрофон нужен для звонков сотрудникам.',
    buttonPositive: 'Разрешить',
    buttonNegative: 'Отмена',
  });
  if (answer !== PermissionsAndroid.RESULTS.GRANTED) throw new Error('Нет доступа к микрофону');
}

export async function openMicrophone() {
  await requestMicrophone();
  return webrtc().mediaDevices.getUserMedia({ audio: true, video: false });
}

/** The phone plays the other side's sound by itself. */
export const createConnection = (iceServers: RTCIceServer[]) => new (webrtc().RTCPeerConnection)({ iceServers });
