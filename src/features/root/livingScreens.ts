/** As deep as somebody goes from card to card and still expects to find each as it was left. */
const MOST_LIVING = 10;

interface StackEntry {
  key: string;
  /** The route's file, such as "inventory/[id]". */
  name: string;
  params?: object;
}

/** The same screen of the same record, whatever the query says. */
const identity = ({ name, params = {} }: StackEntry) =>
  name.replace(/\[(\w+)]/g, (_, param) => String(Reflect.get(params, param)));

/** The keys of the entries whose screens stay mounted: the newest copy of each of the last screens. */
export function livingScreens(stack: readonly StackEntry[]): string[] {
  const newest = new Map<string, string>();
  for (const entry of [...stack].reverse()) {
    if (newest.size < MOST_LIVING && !newest.has(identity(entry))) newest.set(identity(entry), entry.key);
  }
  return [...newest.values()];
}
