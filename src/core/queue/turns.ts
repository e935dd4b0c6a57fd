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
