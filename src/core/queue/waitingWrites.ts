import AsyncStorage from '@react-native-async-storage/async-storage';
import { useSessionStore } from '@/core/session/sessionStore';
import { exclusively, isShared, onStored } from '@/core/session/tabStorage';

export interface QueuedRequest {
  id: string;
  /** When it was queued, by the device's clock: the list itself is the sending order. */
  ts: number;
  method: string;
  /** Path relative to the server base, with its query string. */
  url: string;
  data?: unknown;
  /** What its user calls it; an earlier version of the app stored none. */
  kind?: string;
  /** The older writes that its endpoint says it must not go past. */
  behind?: string[];
  /** Who made it: nobody else's sign-in sends, counts or drops it. */
  user: string | number;
  attempts: number;
  nextAttemptAt: number;
  /** It is leaving the device, or has left it, and no reply has come so far. */
  isSent?: boolean;
  /** A POST that may have arrived, though no reply will come any more: only its user sends it again. */
  isUnanswered?: boolean;
  /** The last try was answered, though the server didn't take it: the line isn't to blame. */
  wasAnswered?: boolean;
  /** How many tries were answered and yet failed: only these tell that it may never get through. */
  failures?: number;
  /** Why the server refused it. It no longer waits, and stays only to be shown until its user removes it. */
  refusal?: string;
  /** What the device knew of the record that it changes, and the names of the records that it names, by their ids. */
  target?: Record<string, unknown>;
  names?: Record<string, string>;
}

const STORAGE_KEY = 'crm_offline_queue';

let records: QueuedRequest[] = [];
let isRead = false;
/** False when the device couldn't store the list: then only the one in memory is right. */
let isStored = true;
const listeners = new Set<(count: number) => void>();

const isMine = ({ user }: QueuedRequest) => user === useSessionStore.getState().userId;

export const isWaiting = (record: QueuedRequest) => isMine(record) && !record.refusal;

/** The signed-in user's waiting writes, oldest first. */
export const getQueue = () => records.filter(isWaiting);
export const getPendingCount = () => getQueue().length;

/** Those of them that wait for the user's decision. */
export const getUnanswered = () => getQueue().filter(({ isUnanswered }) => isUnanswered);

export const getRefused = () => records.filter((record) => isMine(record) && record.refusal);

/** Tells the number of waiting writes after every change; gives the way to stop it. */
export function onQueueChange(listener: (count: number) => void) {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

function show(next: QueuedRequest[]) {
  if (next === records) return;
  records = next;
  for (const tell of listeners) tell(getPendingCount());
}

async function read() {
  if (isRead && !(isShared && isStored)) return;
  try {
    const stored: unknown = JSON.parse((await AsyncStorage.getItem(STORAGE_KEY)) ?? '[]');
    if (Array.isArray(stored) && (stored.length || records.length)) show(stored);
  } catch {
    // What can't be read is as good as empty.
  }
  isRead = true;
}

const store = (list: QueuedRequest[]) =>
  (list.length ? AsyncStorage.setItem(STORAGE_KEY, JSON.stringify(list)) : AsyncStorage.removeItem(STORAGE_KEY)).then(
    () => true,
    () => false,
  );

/**
 * Changes the list and answers whether the change could be stored. One that couldn't is kept in memory, unless it is
 * `onlyStored`: then the list stays as it was.
 */
export const editQueue = (edit: (all: QueuedRequest[]) => QueuedRequest[], { onlyStored = false } = {}) =>
  exclusively(STORAGE_KEY, async () => {
    await read();
    const next = edit(records);
    if (next === records) return true;
    const stored = await store(next);
    if (stored || !onlyStored) {
      isStored = stored;
      show(next);
    }
    return stored;
  });

/** Takes up what is stored by now. */
export const readQueue = () => editQueue((all) => all);

onStored(STORAGE_KEY, () => void readQueue());
