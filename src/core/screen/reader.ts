import { addNetworkStateListener, getNetworkStateAsync } from 'expo-network';
import { getPendingCount, onDelivery, onQueueChange } from '@/core/queue/offlineQueue';
import { withWaiting } from '@/core/queue/waitingRecords';
import { noteDoubt, untilNextCheck } from '@/core/server/doubt';
import { breakable } from '@/core/server/http';
import { gotNoReply, isOffline } from '@/core/server/transport';
import { onWrite, type Write } from '@/core/server/writes';
import { idsLeftBehind, withWritten } from './changedRecords';
import { onLateChange } from './outdated';

/** What the last drawing of a screen asks for. */
interface Wanted<T> {
  /** What the data belongs to, with its organization. */
  key: string;
  filter: string;
  /** The filter of the rows that hold all that a search on the device may find. */
  wide: string;
  /** Missing while the session has none. */
  org?: string;
  read: (org: string) => Promise<T>;
  errorText: (failure: unknown) => string;
  enabled: boolean;
  isShown: boolean;
}

/** What a screen has by now. */
export interface Reading<T> {
  of: string;
  /** The filter that was asked for last, and the one that the data was read with. */
  asked?: string;
  answered?: string;
  isUnderWay: boolean;
  data?: T;
  /** What was last read with the wide filter, for a search without a connection. */
  wide?: { filter: string; data: T };
  /** Why the data couldn't be read, until it has been. `isOffline`: the offline banner says so too. */
  failure?: { text: string; isOffline: boolean };
  /** The writes that the last read was to catch up with, until one has. */
  behind?: MissedWrite[];
}

/** A write that the held data doesn't know of. */
interface MissedWrite {
  ids: string[];
  /** A screen that doesn't ask for a read by then knows that its own write left this data as it was. */
  until?: number;
}

type Change<T> = (data: T) => T;

const FOLLOWS_WITHIN_MS = 3000;

/** How long a save waits to learn what others have changed. On a bad line it then goes on with what is held. */
const PATIENCE_MS = 4000;

const endsBy = (moment: number, step: Promise<unknown>) =>
  new Promise<boolean>((tell) => {
    const timer = setTimeout(() => tell(false), moment - Date.now());
    void step.finally(() => {
      clearTimeout(timer);
      tell(true);
    });
  });

const stillMissed = (writes: MissedWrite[]) =>
  writes.filter(({ until }) => !until || until > Date.now()).map(({ ids }) => ({ ids }));

/** A device may call itself connected while nothing gets through: changes that wait show it. */
const hasNoConnection = async () =>
  getPendingCount() > 0 || (await getNetworkStateAsync().catch(() => undefined))?.isConnected === false;

async function attempt<T>(read: () => Promise<T>): Promise<{ data: T } | { failure: unknown; isOffline: boolean }> {
  try {
    return { data: await read() };
  } catch (failure) {
    return { failure, isOffline: gotNoReply(failure) && (await hasNoConnection()) };
  }
}

/** Does the reading for one `useLoad`, which draws what it has. */
export class Reader<T> {
  private readonly draw: (reading: Reading<T>) => void;
  private reading: Reading<T> = { of: '', isUnderWay: true };
  private wanted?: Wanted<T>;
  /** The read under way that counts, with the changes made since it began: its reply may be older than they are. */
  private newest?: { changes: Change<T>[] };
  private underWay: Promise<T | undefined> = Promise.resolve(undefined);
  private breaker = new AbortController();
  /** A write has ended since the newest read began. */
  private isOvertaken = false;
  /** A read was asked for while another screen covered this one. */
  private isDue = false;
  /** The newest read got no reply, and is repeated when the network is back. */
  private awaitsNetwork = false;
  /** The newest read was answered, but not with the data. */
  private isRefused = false;
  private missed: MissedWrite[] = [];
  private nextCheck?: ReturnType<typeof setTimeout>;

  constructor(draw: (reading: Reading<T>) => void) {
    this.draw = draw;
  }

  /** A reload may be asked for long after the drawing that gave it, so it looks up what is wanted by then. */
  want(wanted: Wanted<T>) {
    this.wanted = wanted;
    return () => {
      this.wanted = undefined;
    };
  }

  readonly reload = async () => {
    await this.readAgain();
  };

  /**
   * For `asShown`: reads again and gives what came of it. What the server won't give again stands as it is held, since its
   * step may be allowed all the same. Fails when no answer came.
   */
  readonly reread = async () => {
    const newest = await this.readAgain();
    if (newest === undefined && !this.isRefused) throw new Error('What is shown could not be read again');
    return newest ?? this.reading.data;
  };

  private readAgain() {
    this.underWay = this.read();
    return this.underWay;
  }

  /** For a save: ends with the read under way, or breaks that off when it takes too long. */
  readonly settle = async (latest = Date.now() + PATIENCE_MS) => {
    if (!(await isOffline()) && (await endsBy(latest, this.underWay))) return true;
    // A browser would hold a write back behind a read of the same address.
    this.breaker.abort();
    this.breaker = new AbortController();
    return false;
  };

  /** The same with one more read: that under way may have begun before the last change of others. */
  readonly renew = async () => {
    const latest = Date.now() + PATIENCE_MS;
    if (!(await this.settle(latest))) return;
    const newest = this.readAgain();
    return (await this.settle(latest)) ? newest : undefined;
  };

  private async read(): Promise<T | undefined> {
    this.isRefused = false;
    if (this.wanted?.org === undefined || !this.wanted.enabled) return;
    const { key, filter, wide, org, read, errorText, isShown } = this.wanted;
    this.missed = stillMissed(this.missed);
    this.isDue = !isShown;
    if (this.isDue) return;
    const mine: { changes: Change<T>[] } = { changes: [] };
    this.newest = mine;
    this.isOvertaken = false;
    this.awaitsNetwork = false;
    const behind = this.missed;
    this.show(key, { asked: filter, isUnderWay: true, behind });
    const { signal } = this.breaker;
    const outcome = await attempt(() => breakable(signal, () => read(org)));
    const data = 'data' in outcome ? mine.changes.reduce((data, change) => change(data), outcome.data) : undefined;
    if (mine !== this.newest) return data;
    this.newest = undefined;
    if ('data' in outcome) {
      this.missed = this.missed.slice(behind.length);
      this.show(key, {
        answered: filter,
        data,
        isUnderWay: false,
        failure: undefined,
        behind: undefined,
        ...(filter === wide && data !== undefined && { wide: { filter, data } }),
      });
    } else {
      const { failure, isOffline } = outcome;
      this.awaitsNetwork = gotNoReply(failure);
      this.isRefused = !this.awaitsNetwork;
      // What a save has given up is no failure to tell, as long as something is shown that nothing has made old.
      const isSpared = signal.aborted && this.reading.data !== undefined && behind.length === 0;
      this.show(key, {
        isUnderWay: false,
        failure: isSpared ? undefined : { text: errorText(failure), isOffline },
      });
    }
    return data;
  }

  /** Reads with what has been typed since. */
  readonly search = () => (this.reading.asked === this.wanted?.filter ? undefined : this.reload());

  /** For the return to the screen, which tries again what has failed. */
  readonly reloadIfDue = () => {
    const hasFailed = this.reading.failure !== undefined && !this.newest;
    return this.isDue || hasFailed ? this.reload() : undefined;
  };

  /** The reply to the read under way comes too late. */
  readonly drop = () => {
    this.newest = undefined;
  };

  /** Follows all that makes the data old, or changes it; gives the way to stop. */
  follow() {
    const network = addNetworkStateListener(({ isConnected }) => {
      if (isConnected !== false && this.awaitsNetwork) void this.reload();
    });
    const stops = [
      () => network.remove(),
      // What was shown with a change still waiting is out of date once that has gone out.
      onDelivery(({ unanswered }) => {
        if (unanswered) noteDoubt();
        this.planCheck();
        void this.reload();
      }),
      onQueueChange(() => this.change(withWaiting)),
      onWrite((write) => this.takeWrite(write)),
      onLateChange((when) => {
        if (when === 'always') return void this.reload();
        if (!this.isOvertaken) return;
        if (when === 'now') return void this.reload();
        this.missed = stillMissed(this.missed);
        this.isDue = true;
      }),
      () => clearTimeout(this.nextCheck),
    ];
    this.planCheck();
    return () => {
      for (const stop of stops) stop();
    };
  }

  set(key: string, filter: string, data: T) {
    if (this.wanted?.key !== key || this.wanted.filter !== filter) return;
    this.drop();
    this.missed = [];
    this.reading = { of: key, asked: filter, answered: filter, isUnderWay: false, data };
    this.draw(this.reading);
  }

  update(key: string, change: Change<T>) {
    if (this.wanted?.key !== key) return;
    // The screen has put in what its last write came to.
    if (this.missed.at(-1)?.until) this.missed = this.missed.slice(0, -1);
    this.newest?.changes.push(change);
    // The held data may still be that of another record.
    if (this.reading.of === key) this.change(change);
  }

  /** What may have arrived is read again while a slow server may still finish it, also by a screen opened since. */
  private planCheck() {
    clearTimeout(this.nextCheck);
    const wait = untilNextCheck();
    if (!wait) return;
    this.nextCheck = setTimeout(() => {
      void this.reload();
      this.planCheck();
    }, wait);
  }

  private takeWrite(write: Write) {
    if (!this.wanted) return;
    const { key, isShown, enabled } = this.wanted;
    const ids = idsLeftBehind(this.reading.of === key ? this.reading.data : undefined, write);
    const until = isShown && enabled && !write.isStateUnknown ? Date.now() + FOLLOWS_WITHIN_MS : undefined;
    if (ids) this.missed = [...this.missed, { ids, until }];
    this.isOvertaken = true;
    const takeUp = (data: T) => withWritten(data, write);
    this.newest?.changes.push(takeUp);
    this.change(takeUp);
    if (write.isStateUnknown) this.planCheck();
    if (write.isStateUnknown || !isShown) void this.reload();
  }

  private change(change: Change<T>) {
    const { data, wide } = this.reading;
    const changed = data === undefined ? data : change(data);
    const widely = wide && { ...wide, data: change(wide.data) };
    if (changed === data && widely?.data === wide?.data) return;
    this.reading = { ...this.reading, data: changed, wide: widely };
    this.draw(this.reading);
  }

  private show(key: string, news: Partial<Reading<T>>) {
    const before = this.reading.of === key ? this.reading : { of: key, isUnderWay: true };
    this.reading = { ...before, ...news };
    this.draw(this.reading);
  }
}
