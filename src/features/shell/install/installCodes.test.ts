/*
 * Checks which addresses a build puts into its QR codes, running the script in a new Node process
 * for each set of variables.
 */
import { execFileSync } from 'node:child_process';

const API = 'https://crm.example/api/';
const WEB = 'https://app.crm.example/';

test.each([
  [{}, 'http://localhost:4000/install', 'http://localhost:4000/downloads/crm.apk'],
  [{ PORT: '4100' }, 'http://localhost:4100/install', 'http://localhost:4100/downloads/crm.apk'],
  [{ EXPO_PUBLIC_WEB_URL: WEB }, 'https://app.crm.example/install', 'https://app.crm.example/downloads/crm.apk'],
  [
    { EXPO_PUBLIC_WEB_URL: WEB, EXPO_PUBLIC_API_URL: API, EXPO_PUBLIC_APK_FILE: 'stroyka.apk' },
    'https://app.crm.example/install',
    'https://crm.example/downloads/stroyka.apk',
  ],
])('a build with %j makes QR codes of addresses that can be reached', (settings, web, apk) => {
  // With `-p` the path is resolved from the working directory, so the tests must run from the
  // project's root.
  const script = "JSON.stringify(require('./scripts/installCodes').installAddresses())";
  // `env` replaces the whole environment, so the machine's own PORT or EXPO_PUBLIC_ variables
  // can't change the result.
  const shown = execFileSync(process.execPath, ['-p', script], { env: { NODE_ENV: 'production', ...settings } });
  expect(JSON.parse(String(shown))).toEqual({ web, apk });
});
