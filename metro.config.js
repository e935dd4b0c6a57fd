const config = require('expo/metro-config').getDefaultConfig(__dirname);
require('./scripts/installCodes').writeInstallCodes();

// Metro's cache is shared by all clones on a machine: without this a build may carry the settings of an earlier one.
config.cacheVersion += JSON.stringify(Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_')));

module.exports = config;
