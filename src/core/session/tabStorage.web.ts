import * as turns from '@/core/queue/turns';

// In a browser each tab has a sign-in of its own, while the changes that wait are stored once for all tabs.
export const tabStorage = {
  getItem: async (key: string) => sessionStorage.getItem(key),
  setItem: async (key: string, value: string) => sessionStorage.setItem(key, value),
  removeItem: async (key: string) => sessionStorage.removeItem(key),
};

// Browsers have locks over all tabs only on secure addresses; elsewhere each tab keeps its own order.
const locks: LockManager | undefined = navigator.locks;

export const exclusively = <T>(name: string, step: () => Promise<T>): Promise<T> =>
  locks ? locks.request(name, step) : turns.exclusively(name, step);

export const unlessRunning = <T>(name: string, step: () => Promise<T>): Promise<T | undefined> =>
  locks
    ? locks.request(name, { ifAvailable: true }, async (lock) => (lock ? step() : undefined))
    : turns.unlessRunning(name, step);

export const isShared = true;

export function onStored(key: string, tell: () => void) {
  const follow = (event: StorageEvent) => {
    if (event.key === key) tell();
  };
  window.addEventListener('storage', follow);
  return () => window.removeEventListener('storage', follow);
}
