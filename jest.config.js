// Some screens show pictures that are made from the build settings.
require('./scripts/installCodes').writeInstallCodes();

process.env.EXPO_PUBLIC_API_URL = 'http://sandbox/api/';
process.env.TZ = 'Europe/Moscow';

const preset = require('jest-expo/android/jest-preset');
// React Compiler runs in the app, so it runs here too.
const caller = { name: 'metro', bundler: 'jest', platform: 'android', supportsReactCompiler: true };

module.exports = {
  ...preset,
  transform: { ...preset.transform, '\\.[jt]sx?$': ['babel-jest', { caller }] },
  testMatch: ['<rootDir>/{src,sandbox}/**/*.test.{ts,tsx}'],
  setupFilesAfterEnv: ['<rootDir>/tests/setup.ts', '<rootDir>/tests/actScope.ts', '<rootDir>/tests/consoleErrors.ts'],
  testTimeout: 30_000,
};
