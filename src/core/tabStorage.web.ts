// In a browser each tab has a sign-in of its own, while the changes that wait are stored once for all tabs.
export const tabStorage = {
  getItem: async (key: string) => sessionStorage.getItem(key),
  setItem: async (key: string, value: string) => sessionStorage.setItem(key, value),
  removeItem: async (key: string) => sessionStorage.removeItem(key),
};

export const exclusively = <T>(name: string, step: () => Promise<T>): Promise<T> => navigator.locks.request(name, step);

export const unlessRunning = <T>(name: string, step: () => Promise<T>): Promise<T | undefined> =>
  navigator.locks.request(name, { ifAvailable: true }, async (lock) => (lock ? step() : undefined));

export const isShared = true;

export const onStored = (key: string, tell: () => void) =>
  window.addEventListener('storage', (event) => {
    if (event.key === key) tell();
  });
