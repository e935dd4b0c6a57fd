// The router's native tabs aren't used: this leaves their font of a megabyte out.
process.env.EXPO_ROUTER_DISABLE_NATIVE_TABS_MD = '1';

const config = require('expo/metro-config').getDefaultConfig(__dirname);
require('./scripts/installCodes').writeInstallCodes();

// The QR reader for browsers.
config.resolver.assetExts.push('wasm');

// Metro's cache is shared by all clones on a machine: without this a build may carry the settings of an earlier one.
config.cacheVersion += JSON.stringify(Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_')));
// The same goes for the app's configuration, which the build for browsers carries inside.
config.cacheVersion += require('node:fs').readFileSync(require.resolve('./app.config.ts'), 'utf8');

module.exports = config;
