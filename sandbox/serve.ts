import { spawn } from 'node:child_process';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { serve, upgradeWebSocket } from '@hono/node-server';
import { serveStatic } from '@hono/node-server/serve-static';
import { Hono } from 'hono';
import { compress } from 'hono/compress';
import { cors } from 'hono/cors';
import { WebSocketServer } from 'ws';
import { createSandbox } from './api';
import { answerUnknownPath } from './kit/errors';
import { settings } from './kit/settings';

const { values: flags } = parseArgs({
  options: { dev: { type: 'boolean' }, port: { type: 'string' }, dist: { type: 'string' } },
});
const { dev, dist = './dist' } = flags;
const port = Number(flags.port ?? process.env.PORT ?? settings.port);

/** Such a name holds the hash of the file's content, so the file never changes. */
const HASHED = /[.-][0-9a-f]{32}(@\dx)?\.\w+$/;

const site = new Hono();
// With fast refresh the app comes from a port of its own.
if (dev) site.use(cors());
site.route('/', createSandbox(upgradeWebSocket).api);
site.all('/api/*', answerUnknownPath);
site.use(compress());
site.use(async (c, next) => {
  await next();
  c.header('Cache-Control', c.res.ok && HASHED.test(c.req.path) ? 'public, max-age=31536000, immutable' : 'no-cache');
});
site.use(serveStatic({ root: dist }));
// Any other address is a screen of the app, but for a file of an earlier build.
site.get('*', async (c) =>
  HASHED.test(c.req.path) ? c.notFound() : c.html(await readFile(join(dist, 'index.html'), 'utf8')),
);

const websocket = { server: new WebSocketServer({ noServer: true }) };
serve({ fetch: site.fetch, port, hostname: '127.0.0.1', websocket }, () => {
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
