import AsyncStorage from '@react-native-async-storage/async-storage';

export const PENDING_CALL_KEY = 'crm_pending_call';
export const DEFAULT_RING_SECONDS = 45;
const GRACE_SECONDS = 10;

/** A call announced by a push, kept on the device until the screens are there to take it. */
export interface PendingCall {
  callId: string;
  callerTitle: string;
  organizationId?: string;
  /** Milliseconds since the epoch, by the device's clock. */
  receivedAt: number;
  /** Seconds for which it rings. */
  expiresIn: number;
}

const subscribers = new Set<(pending: PendingCall) => void>();

export const isStale = ({ receivedAt, expiresIn = DEFAULT_RING_SECONDS }: PendingCall) =>
  Date.now() - receivedAt > (expiresIn + GRACE_SECONDS) * 1000;

export async function getPendingCall(): Promise<PendingCall | null> {
  try {
    const stored: PendingCall | null = JSON.parse((await AsyncStorage.getItem(PENDING_CALL_KEY)) ?? 'null');
    return stored?.callId ? stored : null;
  } catch {
    return null;
  }
}

export const clearPendingCall = () => AsyncStorage.removeItem(PENDING_CALL_KEY).catch(() => {});

/** Hears the calls announced in this process from now on; gives the function that stops it. */
export function subscribePendingCall(listener: (pending: PendingCall) => void) {
  subscribers.add(listener);
  return () => void subscribers.delete(listener);
}

/** Stores the call in place of an earlier one, then tells the subscribers. */
export async function announcePendingCall(pending: PendingCall) {
  await AsyncStorage.setItem(PENDING_CALL_KEY, JSON.stringify(pending));
  for (const listener of subscribers) {
    try {
      listener(pending);
    } catch {
      // The phone must ring all the same.
    }
  }
}
