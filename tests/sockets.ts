import type { Hono } from 'hono';
import { defineWebSocketHelper, WSContext, type WSEvents } from 'hono/ws';

// The sandbox's websockets in the test's own process. `startSandbox` joins the two ends.

let server: Hono | undefined;

/** Every socket that the app has made since the sandbox was started, the newest last. */
export const sockets: TestSocket[] = [];

export function serveSockets(api: Hono) {
  server = api;
  sockets.length = 0;
  Object.assign(globalThis, { WebSocket: TestSocket });
}

export const upgrade = defineWebSocketHelper((c, events) => {
  c.env.accept(events);
  return c.body(null);
});

class TestSocket {
  static OPEN = 1;
  readyState = 0;
  url: string;
  /** The frames that the app has sent. */
  sent: unknown[] = [];
  /** Set by a test: the link looks open, but what the app sends goes nowhere. */
  isDead = false;
  /** Set by a test: what the server sends goes nowhere. */
  isDeaf = false;
  onopen?: () => void;
  onmessage?: (event: { data: unknown }) => void;
  onclose?: () => void;

  private events?: WSEvents;
  private farEnd = new WSContext({
    readyState: 1,
    send: (data) => void Promise.resolve().then(() => this.receive(data)),
    close: () => this.close(),
  });

  constructor(url: string) {
    this.url = url;
    sockets.push(this);
    void this.connect();
  }

  private async connect() {
    let accepted: WSEvents | undefined;
    await server?.request(this.url.replace(/^ws/, 'http'), {}, { accept: (events: WSEvents) => (accepted = events) });
    if (!accepted || this.readyState !== 0) return this.close();
    this.events = accepted;
    this.readyState = TestSocket.OPEN;
    accepted.onOpen?.(new Event('open'), this.farEnd);
    this.onopen?.();
  }

  /** Hands the app a text as if the server had sent it. */
  receive(data: unknown) {
    if (this.readyState === TestSocket.OPEN && !this.isDeaf) this.onmessage?.({ data });
  }

  send(data: string) {
    this.sent.push(JSON.parse(data));
    if (!this.isDead) this.events?.onMessage?.({ data } as MessageEvent, this.farEnd);
  }

  /** Called by a test, it is a connection that breaks. */
  close() {
    if (this.readyState === 3) return;
    this.readyState = 3;
    this.events?.onClose?.({} as CloseEvent, this.farEnd);
    void Promise.resolve().then(() => this.onclose?.());
  }
}
