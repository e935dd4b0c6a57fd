// What can be checked of the Android side without building it: the generated manifest asks for what the app uses,
// opens its links and declares the call service, the native libraries of calls are linked, a write is sent only once, and
// a release is signed with the company's key alone.
import { execSync } from 'node:child_process';
import { existsSync, readdirSync, readFileSync } from 'node:fs';

const PERMISSIONS = [
  'INTERNET',
  'POST_NOTIFICATIONS',
  'CAMERA',
  'RECORD_AUDIO',
  'MODIFY_AUDIO_SETTINGS',
  'READ_CALL_LOG',
  'MANAGE_OWN_CALLS',
  'FOREGROUND_SERVICE',
  'FOREGROUND_SERVICE_PHONE_CALL',
];
const CALL_SERVICE = [
  'android:permission="android.permission.BIND_TELECOM_CONNECTION_SERVICE"',
  'android:foregroundServiceType="phoneCall"',
  'android:name="android.telecom.ConnectionService"',
];
const RELEASE_KEY = [
  "keystore = System.getenv('ANDROID_KEYSTORE')",
  "storePassword = System.getenv('ANDROID_KEYSTORE_PASSWORD')",
  "keyAlias = System.getenv('ANDROID_KEY_ALIAS')",
  "keyPassword = System.getenv('ANDROID_KEY_PASSWORD')",
];
const RELEASE_CHECK = [':app:preReleaseBuild', 'ANDROID_KEYSTORE', 'EXPO_PUBLIC_API_URL', 'throw new GradleException'];
const ONE_SHOT_WRITES = 'ru/veltranik/crm/network/OneShotWrites';
/** The picture of a running call's notification: without it Android shows one of its own. */
const CALL_ICON = 'mipmap-xxxhdpi/ic_launcher_foreground.webp';
const LIBRARIES = ['react-native-callkeep', 'react-native-webrtc'];

const manifest = readFileSync('android/app/src/main/AndroidManifest.xml', 'utf8');
// A plugin that takes a permission away leaves its name in the manifest.
const asked = (manifest.match(/<uses-permission [^>]*>/g) ?? []).filter((tag) => !tag.includes('"remove"')).join();
const service = manifest.match(/<service [^>]*callkeep\.VoiceConnectionService".*?<\/service>/s)?.[0] ?? '';
const { dependencies } = JSON.parse(execSync('npx expo-modules-autolinking react-native-config -p android --json'));

// React Native refuses a module that exports one name twice: patches/ takes the second ones away.
const callModule = readFileSync(
  'node_modules/react-native-callkeep/android/src/main/java/io/wazo/callkeep/RNCallKeepModule.java',
  'utf8',
);
const exported = [...callModule.matchAll(/@ReactMethod\s+public \w+ (\w+)/g)].map(([, name]) => name);

const sources = 'android/app/src/main/java/';
const application = readdirSync(sources, { recursive: true }).find((name) => name.endsWith('/MainApplication.kt'));
const installsWrites = `${ONE_SHOT_WRITES.replaceAll('/', '.')}.install(this)`;

const gradle = readFileSync('android/app/build.gradle', 'utf8');
const releaseOf = (block) => gradle.match(new RegExp(`${block} \\{.*?release \\{(.*?)\\}`, 's'))?.[1] ?? '';
const signedBy =
  releaseOf('buildTypes')
    .match(/signingConfigs\.\w+/g)
    ?.join() ?? 'nothing';
const key = releaseOf('signingConfigs');
const check = gradle.match(/^gradle\.taskGraph\.whenReady .*?^\}/ms)?.[0] ?? '';

const faults = [
  ...PERMISSIONS.filter((name) => !asked.includes(`"android.permission.${name}"`)).map((name) => `no ${name}`),
  ...(manifest.includes('android:scheme="crm"') ? [] : ['no scheme "crm"']),
  ...CALL_SERVICE.filter((text) => !service.includes(text)).map((text) => `the call service lacks ${text}`),
  ...LIBRARIES.filter((name) => !dependencies[name]?.platforms?.android).map((name) => `${name} is not linked`),
  ...exported.filter((name, index) => exported.indexOf(name) !== index).map((name) => `${name} is exported twice`),
  ...(existsSync(`${sources}${ONE_SHOT_WRITES}.java`) ? [] : ['no class that keeps a write from being sent twice']),
  ...(application && readFileSync(sources + application, 'utf8').includes(installsWrites)
    ? []
    : [`MainApplication lacks ${installsWrites}`]),
  ...(existsSync(`android/app/src/main/res/${CALL_ICON}`) ? [] : [`no ${CALL_ICON}`]),
  ...(signedBy === 'signingConfigs.release' ? [] : [`a release is signed by ${signedBy}`]),
  ...RELEASE_KEY.filter((text) => !key.includes(text)).map((text) => `the release key lacks ${text}`),
  ...RELEASE_CHECK.filter((text) => !check.includes(text)).map((text) => `the check before a release lacks ${text}`),
];
if (faults.length) {
  console.error(`The Android side is not in order: ${faults.join('; ')}`);
  process.exit(1);
}
console.log(`The manifest holds the permissions, the scheme and the call service; linked: ${LIBRARIES.join(', ')}`);
console.log('A write is sent only once, and the notification of a call has its picture');
console.log('A release is signed with the key of the build settings, and stops without it or the server address');
