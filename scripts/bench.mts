// Prints what a user waits for. Times are given as ratios of one run: milliseconds say little on a shared machine.
import { execSync, spawn } from 'node:child_process';
import {
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join, resolve } from 'node:path';
import { type Browser, chromium } from '@playwright/test';
import { launchOptions } from '../playwright.config';
import { actEditor, importReview, keystrokeRatio, median, PHONE, warehouseSearch } from './benchTyping.mjs';

const APP = 4198;
const BARE = 4199;

const show = (what: string, value: number, unit: string) =>
  console.log(`${what.padEnd(52)}${value.toFixed(2)} ${unit}`);
const filesIn = (folder: string, ending: string) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith(ending))
    .map((file) => join(folder, file));

/** A router app of one text, from the same packages: what any start costs. */
function buildBareApp(folder: string) {
  // Made absolute, because the bare app is built from another folder, where a relative path would
  // point elsewhere.
  const packages = resolve('node_modules');
  const files = {
    'package.json': JSON.stringify({ ...JSON.parse(readFileSync('package.json', 'utf8')), main: 'index.js' }),
    'index.js': "import 'expo-router/entry';",
    'app.json': JSON.stringify({ expo: { name: 'bare', web: { output: 'single' }, plugins: ['expo-router'] } }),
    // No cache: it would hand out the router of an earlier run, which looks for the screen in that run's folder.
    'metro.config.js': `module.exports = { ...require('expo/metro-config').getDefaultConfig(__dirname),
      watchFolders: [${JSON.stringify(packages)}], cacheStores: [] };`,
    'app/login.js': "import { Text } from 'react-native'; export default () => <Text>Войти</Text>;",
  };
  for (const [name, text] of Object.entries(files)) {
    mkdirSync(dirname(join(folder, name)), { recursive: true });
    writeFileSync(join(folder, name), text);
  }
  // Lets the bare app resolve the same installed packages without a second install. The real
  // folder lies outside the app, hence its place in watchFolders above.
  symlinkSync(packages, join(folder, 'node_modules'));
  const env = { ...process.env, EXPO_ROUTER_APP_ROOT: join(folder, 'app') };
  execSync('npx expo export -p web', { cwd: folder, stdio: 'pipe', env });
}

/**
 * Starts a sandbox server for one build and returns once it first writes to its output.
 */
async function serve(port: number, dist: string) {
  const flags = ['--port', String(port), '--dist', dist];
  const server = spawn('npx', ['tsx', 'sandbox/serve.ts', ...flags], { stdio: 'pipe', detached: true });
  // Being detached, the server leads its own process group. The negative id signals the whole
  // group, so the processes that npx started end too, not just npx.
  process.once('exit', () => server.pid && process.kill(-server.pid));
  await new Promise((ready) => server.stdout.once('data', ready));
}

/** A first visit: the time and the bytes until the first text shows. */
async function firstVisit(browser: Browser, port: number) {
  // A page opened straight from the browser gets a context of its own, with an empty cache, so
  // each call is a first visit.
  const page = await browser.newPage(PHONE);
  // Set before the navigation so that the observer is there ahead of the app's scripts. The ??=
  // keeps the first moment when later changes fire it again; the time counts from the start of the
  // navigation.
  await page.addInitScript(`new MutationObserver(() => {
    if (document.getElementById('root')?.textContent.includes('Войти')) window.shownAt ??= performance.now();
  }).observe(document, { childList: true, subtree: true })`);
  await page.goto(`http://localhost:${port}/login`, { waitUntil: 'commit' });
  await page.waitForFunction('window.shownAt');
  const time = await page.evaluate<number>('window.shownAt');
  // Counts what had fully arrived by that moment. A response still loading then is left out whole,
  // as are entries without a transfer size.
  const bytes = await page.evaluate<number>(`performance.getEntries()
    .filter((entry) => entry.transferSize && entry.responseEnd <= window.shownAt)
    .reduce((sum, entry) => sum + entry.transferSize, 0)`);
  await page.close();
  return { time, bytes };
}

async function start(browser: Browser) {
  const ratios: number[] = [];
  let bytes = 0;
  for (let run = 0; run < 11; run += 1) {
    // The two visits take turns, one after the other, so a slow spell of the machine tends to
    // touch both sides of a ratio. With 900 ms against 600 ms the ratio is 1.5; the median of 11
    // runs then drops stray ones.
    const [app, bare] = [await firstVisit(browser, APP), await firstVisit(browser, BARE)];
    ratios.push(app.time / bare.time);
    bytes = app.bytes;
  }
  show('Start, against a bare router app (under 1.6)', median(ratios), 'times');
  show('Sent until the first text', bytes / 1e6, 'MB');
}

/** Names the screens whose modules have run by the time the sign-in shows. */
async function screensAtStart(browser: Browser) {
  const page = await browser.newPage(PHONE);
  // Metro's bundle assigns its define function to __d. The setter keeps it, and the getter hands
  // out a wrapper that notes each module after its factory has run. The factory's fifth argument
  // is the module object, so its exports can be read later. Modules that are defined but not run
  // are not noted.
  await page.addInitScript(`window.ran = []; let define;
    const watched = (module, ...rest) => define((...given) => { module(...given); window.ran.push(given[4]); }, ...rest);
    Object.defineProperty(window, '__d', { set: (value) => { define = value; }, get: () => watched })`);
  await page.goto(`http://localhost:${APP}/login`);
  await page.getByRole('button', { name: 'Войти' }).waitFor();
  const exported = await page.evaluate<string[]>('window.ran.flatMap((module) => Object.keys(module.exports ?? {}))');
  await page.close();
  // Takes the first word ending in Screen from each route file. A screen is reported when a module
  // that ran exports that very name, so the match is by name, not by path.
  const screens = filesIn('src/routes', '.tsx').map((file) => /\w+Screen/.exec(readFileSync(file, 'utf8'))?.[0]);
  console.log(
    `Screens that run at the sign-in: ${screens.filter((name) => name && exported.includes(name)).join(', ')}`,
  );
}

const bareFolder = mkdtempSync(join(tmpdir(), 'bare-app-'));
// Exit handlers cannot wait for promises, so the folder is removed synchronously.
process.once('exit', () => rmSync(bareFolder, { recursive: true }));
buildBareApp(bareFolder);
execSync('npm run -s build:web', { stdio: 'pipe' });
/**
 * The address goes only to the Android build; the web build above gets the plain environment.
 */
const env = { ...process.env, EXPO_PUBLIC_API_URL: 'https://crm.example/api/' };
execSync('npm run -s build:android', { stdio: 'pipe', env });
for (const file of filesIn('dist-android', '.hbc')) show('App for Android (Hermes)', statSync(file).size / 1e6, 'MB');

// The servers start after all builds are done, so the folders they serve exist and building does
// not weigh on the timings.
await serve(APP, 'dist');
await serve(BARE, join(bareFolder, 'dist'));
const browser = await chromium.launch(launchOptions);
await start(browser);
await screensAtStart(browser);
for (const [what, open, many, few] of [
  ['Keystroke among 2,000 rows, against 20 (under 1.5)', warehouseSearch, 2000, 20],
  ['Keystroke in a KS-2 of 300, against 3 (under 2)', actEditor, 300, 3],
  ['Keystroke in an import of 300, against 3 (under 2)', importReview, 300, 3],
] as const) {
  // Sizes go in as many, then few, since the ratio divides the first by the second: 1.4 means that
  // a key costs 40% more among many rows.
  show(what, await keystrokeRatio(browser, `http://localhost:${APP}`, open, [many, few]), 'times');
}
await browser.close();
// The two servers would keep this process alive; they end with it.
process.exit();
