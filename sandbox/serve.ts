import { spawn } from 'node:child_process';
import { readFile } from 'node:fs/promises';
import { serve } from '@hono/node-server';
import { serveStatic } from '@hono/node-server/serve-static';
import { Hono } from 'hono';
import { cors } from 'hono/cors';
import { createSandbox } from './api';
import { settings } from './kit/settings';

const dev = process.argv.includes('--dev');
const portFlag = process.argv.indexOf('--port');
const port = Number(portFlag > 0 ? process.argv[portFlag + 1] : (process.env.PORT ?? settings.port));

const site = new Hono();
// With fast refresh the app comes from a port of its own.
if (dev) site.use(cors());
site.route('/', createSandbox().api);
site.all('/api/*', (c) => c.json({ detail: 'Не найдено' }, 404));
site.use(serveStatic({ root: './dist' }));
site.get('*', async (c) => c.html(await readFile('dist/index.html', 'utf8')));

serve({ fetch: site.fetch, port, hostname: '127.0.0.1' }, () => {
  console.log(`\nПриложение: http://localhost:${dev ? 8081 : port}`);
  for (const { username, password, role } of settings.accounts) {
    console.log(`Вход (${role}): ${username} / ${password}`);
  }
  console.log('Остановить: Ctrl+C\n');
});

if (dev) {
  const env = { ...process.env, EXPO_OFFLINE: '1', EXPO_PUBLIC_API_URL: `http://localhost:${port}/api/` };
  spawn('npx', ['expo', 'start', '--web'], { stdio: 'inherit', shell: true, env });
}
