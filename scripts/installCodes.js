// The two QR pictures of the install page. They hold addresses that are fixed at build time, so they are made then.
const { existsSync, mkdirSync, readFileSync, writeFileSync } = require('node:fs');
const { join } = require('node:path');
const { PNG } = require('pngjs');
const { create } = require('qrcode');
const { render } = require('qrcode/lib/renderer/png');
const { require: requireTs } = require('tsx/cjs/api');
const { port } = require('../sandbox/settings.json');

const FOLDER = join(__dirname, '../assets/generated');

/** The addresses that the app itself has. A build without them leads to the host that `npm start` serves. */
function installAddresses() {
  const env = process.env;
  const host = env.EXPO_PUBLIC_WEB_URL || `http://localhost:${env.PORT || port}`;
  const EXPO_PUBLIC_API_URL = new URL(env.EXPO_PUBLIC_API_URL || '/api/', host).href;
  process.env = { ...env, EXPO_PUBLIC_API_URL };
  try {
    const { WEB_APP_URL, ANDROID_APK_URL } = requireTs('../src/core/server/config.ts', __filename);
    return { web: `${WEB_APP_URL.replace(/\/+$/, '')}/install`, apk: ANDROID_APK_URL };
  } finally {
    process.env = env;
  }
}

function writeInstallCodes() {
  mkdirSync(FOLDER, { recursive: true });
  for (const [name, address] of Object.entries(installAddresses())) {
    const file = join(FOLDER, `install-qr-${name}.png`);
    const picture = PNG.sync.write(render(create(address), { scale: 16 }));
    // A bundler that watches the folder would start anew for nothing.
    if (!existsSync(file) || !readFileSync(file).equals(picture)) writeFileSync(file, picture);
  }
}

module.exports = { installAddresses, writeInstallCodes };
