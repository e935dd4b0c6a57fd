import { execFileSync } from 'node:child_process';
import { defineConfig } from '@playwright/test';

const port = Number(process.env.PORT ?? 4180);

/** Also used by the bench. */
export const launchOptions = {
  executablePath: process.env.CHROMIUM ?? execFileSync('which', ['chromium'], { encoding: 'utf8' }).trim(),
  args: [
    '--disable-gpu',
    '--disable-quic',
    '--no-first-run',
    '--disable-background-networking',
    '--disable-component-update',
    '--disable-sync',
    // Nothing leaves the machine.
    '--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE localhost',
    // A microphone that beeps and a camera that shows a test picture.
    '--use-fake-device-for-media-stream',
    '--use-fake-ui-for-media-stream',
    // Two browsers reach each other even on a machine without a network.
    '--allow-loopback-in-peer-connection',
  ],
};

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  // A walk goes through a whole area, on a machine that it shares with the others.
  timeout: 120_000,
  expect: { timeout: 15_000 },
  forbidOnly: Boolean(process.env.CI),
  reporter: 'line',
  use: {
    baseURL: `http://localhost:${port}`,
    locale: 'ru-RU',
    timezoneId: 'Europe/Moscow',
    permissions: ['microphone', 'camera', 'notifications'],
    launchOptions,
  },
  projects: [
    { name: 'phone', use: { viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true } },
    { name: 'wide', use: { viewport: { width: 1280, height: 800 } } },
  ],
  // SANDBOX_RUNS: the walks go through a sandbox that is already serving on that port.
  webServer: {
    command: `npx tsx sandbox/serve.ts --port ${port}`,
    port,
    reuseExistingServer: Boolean(process.env.SANDBOX_RUNS),
  },
});
