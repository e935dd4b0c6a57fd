import { appOrigin } from './origin';

// The names are written out because the bundler puts the values in at build time.
const apiUrl = process.env.EXPO_PUBLIC_API_URL || '/api/';
const webUrl = process.env.EXPO_PUBLIC_WEB_URL;
const apkFile = process.env.EXPO_PUBLIC_APK_FILE || 'crm.apk';

/** Base of every relative server path; ends in "/api/". */
export const SERVER_URL = `${apiUrl.startsWith('/') ? appOrigin : ''}${apiUrl.replace(/\/+$/, '')}/`;

if (!/^https?:/i.test(SERVER_URL)) {
  throw new Error('A phone build needs the server address: set EXPO_PUBLIC_API_URL, for example https://host/api/');
}

/** Host root, from which media files and packages are served. */
export const WEB_ROOT = SERVER_URL.replace(/\/api\/$/, '').replace(/\/$/, '');

export const WEB_APP_URL = webUrl || WEB_ROOT;
export const ANDROID_APK_URL = `${WEB_ROOT}/downloads/${apkFile}`;

const socketRoot = `${WEB_ROOT.replace(/^http/, 'ws')}/api`;

export const WS = {
  online: `${socketRoot}/ws/online/`,
  chatActive: `${socketRoot}/ws/chat/`,
  chatMain: `${socketRoot}/ws/main_chat/`,
  notify: `${socketRoot}/ws/notify/`,
  call: `${socketRoot}/ws/call/`,
};
