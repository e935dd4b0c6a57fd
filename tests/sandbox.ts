import AsyncStorage from '@react-native-async-storage/async-storage';
import { clearQueue } from '@/core/queue/offlineQueue';
import { detailFromError } from '@/core/server/errors';
import { transport } from '@/core/server/transport';
import { useAuthStore } from '@/core/session/auth';
import { clearTokens } from '@/core/session/tokens';
import { createSandbox } from '../sandbox/api';
import { serveSockets, upgrade } from './sockets';
import { withEnds } from './withEnds';

export { postMessage } from '../sandbox/comms/messages';

interface Call {
  method: string;
  /** Path below the server base, with its query. */
  path: string;
  headers: Headers;
  body: string;
}

type Fault =
  | { drop: true }
  | { status: number; body?: unknown }
  | { page: string }
  // Answered as ever: the fault planned after it meets the call after this one.
  | { pass: boolean }
  | { wait: Promise<unknown>; onArrival?: () => void };

type Sending = RequestInit & { onLeft?: () => void };

// Without Request, axios doesn't tell that a body has left, as a device does.
transport.interceptors.request.use((call) => ({ ...call, fetchOptions: { onLeft: call.onUploadProgress } }), null, {
  synchronous: true,
});

const networkFailure = () => new TypeError('Network request failed');

/** The sandbox server answering the app in the test's own process. */
function startSandbox() {
  const sandbox = createSandbox(upgrade);
  serveSockets(sandbox.api);
  const calls: Call[] = [];
  const faults: { match: string; fault: Fault; times: number }[] = [];

  async function answer(url: string, init: Sending): Promise<Response> {
    const request = new Request(url, init);
    const path = url.replace('http://sandbox/api/', '');
    const call = { method: request.method, path, headers: request.headers, body: await request.clone().text() };
    calls.push(call);
    const planned = faults.find(({ match, times }) => times > 0 && `${call.method} ${path}`.startsWith(match));
    if (planned) {
      planned.times -= 1;
      const { fault } = planned;
      if ('drop' in fault) throw networkFailure();
      init.onLeft?.();
      if ('page' in fault) return new Response(fault.page, { headers: { 'Content-Type': 'text/html' } });
      if ('status' in fault) return Response.json(fault.body ?? {}, { status: fault.status });
      if ('wait' in fault) {
        fault.onArrival?.();
        await fault.wait;
      }
    }
    return sandbox.api.request(request);
  }

  const ask = (url: string, init: RequestInit) =>
    new Promise<Response>((resolve, reject) => {
      init.signal?.addEventListener('abort', () => reject(init.signal?.reason));
      answer(url, init).then(resolve, reject);
    });
  // Without Request, axios hands over its own abort signal; with it, time-outs get lost now and then.
  Object.assign(transport.defaults, { adapter: 'fetch', env: { fetch: ask, Request: null, Response: null } });

  const fail = (match: string, fault: Fault, times = 1) => faults.push({ match, fault, times });

  function hold(match: string) {
    const [arrival, reply] = [withEnds<void>(), withEnds<void>()];
    fail(match, { wait: reply.promise, onArrival: arrival.resolve });
    return { arrived: arrival.promise, release: () => reply.resolve(), drop: () => reply.reject(networkFailure()) };
  }

  return {
    ...sandbox,
    calls,
    /** The calls that begin with a method and a path, such as "POST users/refresh". */
    sent: (match: string) => calls.filter(({ method, path }) => `${method} ${path}`.startsWith(match)),
    /** Makes the next calls that begin with `match` go wrong. */
    fail,
    /** Keeps back the next call that begins with `match`, until the test lets it through or breaks its connection. */
    hold,
  };
}

export const OWNER = ['owner', 'stroyka2026'] as const;
export const WORKER = ['prorab', 'smena2026'] as const;

/** A new sandbox and a device with nothing stored, signed in unless told otherwise. */
export async function freshApp(user?: readonly [login: string, password: string]) {
  const server = startSandbox();
  await clearTokens();
  await useAuthStore.getState().bootstrap();
  await useAuthStore.getState().signOut();
  for (const { id } of server.db.users) await clearQueue(id);
  await AsyncStorage.clear();
  if (user) await useAuthStore.getState().signIn(...user);
  server.calls.length = 0;
  return server;
}

/** What a call sends to the server, each request as "METHOD path body"; whether the server takes it is no matter. */
export async function requestsOf(call: () => Promise<unknown>) {
  const server = await freshApp(OWNER);
  await call().catch(() => {});
  return server.calls.map(({ method, path, body }) => `${method} ${path} ${body}`.trim());
}

/** The text with which a call is refused; "done" when it isn't. */
export const refusal = (call: Promise<unknown>) =>
  call.then(
    () => 'done',
    (failure) => detailFromError(failure, ''),
  );
