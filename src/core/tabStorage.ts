/** Keeps what belongs to a sign-in. */
export { default as tabStorage } from '@react-native-async-storage/async-storage';

const last = new Map<string, Promise<unknown>>();
const running = new Set<string>();

/** Runs the steps of one name one after another. */
export function exclusively<T>(name: string, step: () => Promise<T>): Promise<T> {
  const next = (last.get(name) ?? Promise.resolve()).then(step, step);
  last.set(name, next);
  return next;
}

/** Runs the step unless one of its name runs already. */
export async function unlessRunning<T>(name: string, step: () => Promise<T>): Promise<T | undefined> {
  if (running.has(name)) return undefined;
  running.add(name);
  try {
    return await step();
  } finally {
    running.delete(name);
  }
}

/** Whether somebody else may have changed what the device stores. */
export const isShared = false;

/** Tells when somebody else has stored something under the key. */
export const onStored = (_key: string, _tell: () => void) => {};
