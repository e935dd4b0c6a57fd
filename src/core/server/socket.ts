import { getTokens, type TokenPair } from '@/core/session/tokens';
import { api } from './http';
import { DEFAULT_TIMEOUT_MS } from './transport';

export const RECONNECT_MS = 3000;

export type SocketStatus = 'connecting' | 'open' | 'closed';

function parse(data: unknown): { value: unknown } | undefined {
  try {
    return { value: JSON.parse(String(data)) };
  } catch {
    return undefined;
  }
}

/**
 * A websocket of JSON frames under the user's token, which connects again until its owner closes it.
 * Nothing is kept for later: what can't be sent now is the owner's to report.
 */
export class ReconnectingSocket<Frame> {
  /** Gets every frame that is JSON, whatever its shape. */
  onMessage: (frame: unknown) => void = () => {};
  onStatus: (status: SocketStatus) => void = () => {};

  private readonly address: string;
  private ws?: WebSocket;
  private reconnectTimer?: ReturnType<typeof setTimeout>;
  /** Grows with every `close`, so that a step begun before it goes no further. */
  private turn = 0;
  private readonly waiting = new Set<() => void>();

  /** The address without its query, such as `WS.call + path`${userId}``. */
  constructor(address: string) {
    this.address = address;
  }

  get isOpen() {
    return this.ws?.readyState === WebSocket.OPEN;
  }

  open() {
    this.close();
    void this.connect(this.turn, false);
  }

  /** For an owner that can't do without it: skips the pause before the next try, and answers whether it opened. */
  async whenOpen(): Promise<boolean> {
    if (this.isOpen) return true;
    this.open();
    await new Promise<void>((resolve) => {
      const stop = () => {
        clearTimeout(timer);
        this.waiting.delete(stop);
        resolve();
      };
      const timer = setTimeout(stop, DEFAULT_TIMEOUT_MS);
      this.waiting.add(stop);
    });
    return this.isOpen;
  }

  /** Answers whether the frame went out. */
  send(frame: Frame): boolean {
    if (!this.isOpen) return false;
    this.ws?.send(JSON.stringify(frame));
    return true;
  }

  close() {
    this.turn += 1;
    clearTimeout(this.reconnectTimer);
    const { ws } = this;
    this.ws = undefined;
    if (!ws) return;
    ws.close();
    this.onStatus('closed');
  }

  private async connect(turn: number, wasRefused: boolean) {
    this.onStatus('connecting');
    // A socket doesn't say why it was refused. If its token has run out, an ordinary read renews it.
    if (wasRefused) await api.get('users/me').catch(() => {});
    const { access, refresh } = await getTokens().catch((): TokenPair => ({}));
    if (turn !== this.turn) return;

    const reconnect = (refused: boolean) => {
      this.reconnectTimer = setTimeout(() => void this.connect(turn, refused), RECONNECT_MS);
    };
    if (!access) {
      // With neither token only a new sign-in helps.
      if (refresh) reconnect(true);
      return this.onStatus('closed');
    }

    const ws = new WebSocket(`${this.address}?token=${encodeURIComponent(access)}`);
    this.ws = ws;
    let opened = false;
    ws.onopen = () => {
      opened = true;
      if (this.ws !== ws) return;
      this.onStatus('open');
      for (const stop of this.waiting) stop();
    };
    ws.onmessage = ({ data }) => {
      const frame = parse(data);
      if (frame && this.ws === ws) this.onMessage(frame.value);
    };
    ws.onerror = () => {
      if (this.ws === ws) this.onStatus('closed');
    };
    ws.onclose = () => {
      if (this.ws !== ws) return;
      this.ws = undefined;
      reconnect(!opened);
      this.onStatus('closed');
    };
  }
}
