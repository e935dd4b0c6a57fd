/*
 * Builds the settings that Expo reads for the Android app and the web build. Three Android values
 * come from environment variables, so a build can change the package, the version code and the
 * Google services file without an edit here. The version code is checked while the module loads,
 * before the config object is made.
 */
import type { ExpoConfig } from 'expo/config';

/**
 * The prefix `android.permission.` is added where the list is used, so an entry that already had
 * it would get it twice.
 */
const PERMISSIONS = [
  'CAMERA',
  'RECORD_AUDIO',
  'POST_NOTIFICATIONS',
  // Calls: their sound, and the system's call screen.
  'MODIFY_AUDIO_SETTINGS',
  'ACCESS_NETWORK_STATE',
  'READ_CALL_LOG',
  'MANAGE_OWN_CALLS',
  'FOREGROUND_SERVICE',
  'FOREGROUND_SERVICE_PHONE_CALL',
];
const cameraPermission = 'Приложению нужна камера, чтобы снять документ или объект и прочитать QR-код';
const microphonePermission = 'Приложению нужен микрофон для звонков, голосовых сообщений и видео со звуком';

const versionCode = process.env.ANDROID_VERSION_CODE || '1';
// Checked as text, since Number() alone would take '1e3' as 1000. '7' and '120' pass; '0', '07'
// and '1.5' stop the build. An empty variable has already become '1'.
if (!/^[1-9]\d*$/.test(versionCode)) throw new Error('ANDROID_VERSION_CODE must be a whole number above 0');

const config: ExpoConfig = {
  name: 'VELTRANIK CRM',
  slug: 'crm-client',
  version: '1.0.0',
  scheme: 'crm',
  orientation: 'default',
  userInterfaceStyle: 'automatic',
  icon: './assets/icon.png',
  android: {
    package: process.env.ANDROID_PACKAGE || 'ru.veltranik.crm',
    versionCode: Number(versionCode),
    googleServicesFile: process.env.ANDROID_GOOGLE_SERVICES || undefined,
    adaptiveIcon: { foregroundImage: './assets/icon-foreground.png', backgroundColor: '#111418' },
    permissions: PERMISSIONS.map((name) => `android.permission.${name}`),
  },
  web: { output: 'single', bundler: 'metro', lang: 'ru', favicon: './assets/favicon.png' },
  plugins: [
    './plugins/systemCalls.ts',
    './plugins/releaseSigning.ts',
    './plugins/oneShotWrites.ts',
    ['expo-router', { root: './src/routes', sitemap: false }],
    'expo-secure-store',
    'expo-notifications',
    ['expo-splash-screen', { image: './assets/icon-foreground.png', imageWidth: 200, backgroundColor: '#111418' }],
    [
      'expo-image-picker',
      {
        photosPermission: 'Приложению нужны фото, чтобы приложить их к документам',
        cameraPermission,
        microphonePermission,
      },
    ],
    ['expo-camera', { cameraPermission, microphonePermission }],
    ['expo-audio', { microphonePermission, enableBackgroundPlayback: false }],
  ],
  experiments: { typedRoutes: true, reactCompiler: true },
};

export default config;
