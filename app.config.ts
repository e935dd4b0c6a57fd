import type { ExpoConfig } from 'expo/config';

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
    adaptiveIcon: { foregroundImage: './assets/icon-foreground.png', backgroundColor: '#111418' },
    permissions: ['android.permission.CAMERA', 'android.permission.POST_NOTIFICATIONS'],
  },
  web: { output: 'single', bundler: 'metro', lang: 'ru', favicon: './assets/favicon.png' },
  plugins: [
    ['expo-router', { root: './src/routes' }],
    'expo-secure-store',
    'expo-notifications',
    ['expo-splash-screen', { image: './assets/icon-foreground.png', imageWidth: 200, backgroundColor: '#111418' }],
    [
      'expo-image-picker',
      {
        photosPermission: 'Приложению нужны фото, чтобы приложить их к документам',
        cameraPermission: 'Приложению нужна камера, чтобы снять документ или объект',
        microphonePermission: 'Приложению нужен микрофон, чтобы снять видео со звуком',
      },
    ],
  ],
  experiments: { typedRoutes: true, reactCompiler: true },
};

export default config;
