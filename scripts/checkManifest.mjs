// The generated Android manifest must ask for what the app uses, and open its links.
import { readFileSync } from 'node:fs';

const manifest = readFileSync('android/app/src/main/AndroidManifest.xml', 'utf8');
const wanted = [
  ...['INTERNET', 'POST_NOTIFICATIONS', 'CAMERA', 'RECORD_AUDIO'].map((name) => `"android.permission.${name}"`),
  'android:scheme="crm"',
];
const missing = wanted.filter((text) => !manifest.includes(text));
if (missing.length) {
  console.error(`Missing in the Android manifest: ${missing.join(', ')}`);
  process.exit(1);
}
console.log(`The Android manifest holds ${wanted.join(', ')}`);
