// Prints what a user waits for: the size of the app, the time to the sign-in screen, and the search in a long list.
import { execSync, spawn } from 'node:child_process';
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { chromium } from '@playwright/test';
import { launchOptions } from '../playwright.config';
import { matchesQuery } from '../src/core/text/search';

const PORT = 4199;
const median = (values: number[]) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)] ?? 0;
const show = (what: string, value: number, unit: string) =>
  console.log(`${what.padEnd(46)}${value.toFixed(2)} ${unit}`);

function bundle(folder: string, ending: string): Buffer {
  const name = readdirSync(folder, { recursive: true, encoding: 'utf8' }).find((file) => file.endsWith(ending));
  if (!name) throw new Error(`No ${ending} in ${folder}`);
  return readFileSync(join(folder, name));
}

function sizes() {
  execSync('npm run -s build:web', { stdio: 'ignore' });
  const env = { ...process.env, EXPO_PUBLIC_API_URL: 'https://crm.example/api/' };
  execSync('npm run -s build:android', { stdio: 'ignore', env });
  const web = bundle('dist/_expo/static/js/web', '.js');
  show('App for the browser', web.length / 1e6, 'MB');
  show('  compressed', gzipSync(web).length / 1e6, 'MB');
  show('App for Android (Hermes)', bundle('dist-android', '.hbc').length / 1e6, 'MB');
}

async function startTime() {
  const server = spawn('npx', ['tsx', 'sandbox/serve.ts', '--port', String(PORT)], { stdio: 'pipe', detached: true });
  await new Promise((ready) => server.stdout.once('data', ready));
  const browser = await chromium.launch(launchOptions);
  const times: number[] = [];
  for (let run = 0; run < 9; run += 1) {
    const page = await browser.newPage();
    const start = performance.now();
    await page.goto(`http://localhost:${PORT}/login`, { waitUntil: 'commit' });
    await page.getByRole('button', { name: 'Войти' }).waitFor();
    times.push(performance.now() - start);
    await page.close();
  }
  await browser.close();
  if (server.pid) process.kill(-server.pid);
  show('Until the sign-in screen shows', median(times) / 1000, 's');
}

function search() {
  const records = Array.from({ length: 5000 }, (_, index) => [
    `Арматура А500С ${index} мм`,
    `ООО «Стройснаб ${index % 70}»`,
    `Объект на Лесной, корпус ${index % 9}`,
    `+7999${index}`,
    index,
  ]);
  const times = Array.from({ length: 21 }, () => {
    const start = performance.now();
    records.filter((fields) => matchesQuery(fields, 'стройснаб арматура 12'));
    return performance.now() - start;
  });
  show('Search over 5000 records of five fields', median(times), 'ms');
}

sizes();
await startTime();
search();
