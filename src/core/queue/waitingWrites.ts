import AsyncStorage from '@react-native-async-storage/async-storage';
import { useSessionStore } from '@/core/session/sessionStore';
import { exclusively, isShared, onStored } from '@/core/session/tabStorage';

export interface QueuedRequest {
  id: string;
  /** When it was queued; the sending order. */
  ts: number;
  method: string;
  /** Path relative to the server base, with its query string. */
  url: string;
  data?: unknown;
  /** Who made it: nobody else's sign-in sends, counts or drops it. */
  user: string | number;
  attempts: number;
  nextAttemptAt: number;
  /** Its body has left the device, and no reply has come so far. */
  isSent?: boolean;
}

const STORAGE_KEY = 'crm_offline_queue';

let records: QueuedRequest[] = [];
let isRead = false;
/** False when the device couldn't store the list: then only the one in memory is right. */
let isStored = true;
const listeners = new Set<(count: number) => void>();

const isMine = ({ user }: QueuedRequest) => user === useSessionStore.getState().userId;

/** The signed-in user's waiting writes, oldest first. */
export const getQueue = () => records.filter(isMine);
export const getPendingCount = () => getQueue().length;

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

/** Changes the list and stores it; a device that can't store keeps it in memory. */
export const editQueue = (edit: (all: QueuedRequest[]) => QueuedRequest[]) =>
  exclusively(STORAGE_KEY, async () => {
    await read();
    const next = edit(records);
    if (next === records) return;
    show(next);
    const stored = next.length
      ? AsyncStorage.setItem(STORAGE_KEY, JSON.stringify(next))
      : AsyncStorage.removeItem(STORAGE_KEY);
    isStored = await stored.then(
      () => true,
      () => false,
    );
  });

/** Takes up what is stored by now. */
export const readQueue = () => editQueue((all) => all);

onStored(STORAGE_KEY, () => void readQueue());
