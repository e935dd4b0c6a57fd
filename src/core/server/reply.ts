/** The list of a reply: the reply itself, else its `items`, else nothing. */
export function asList<T>({ data }: { data: unknown }): T[] {
  if (Array.isArray(data)) return data;
  if (typeof data !== 'object' || data === null || !('items' in data)) return [];
  return Array.isArray(data.items) ? data.items : [];
}

/** The record that a reply holds. */
export const asRecord = <T>({ data }: { data: T }) => data;

/** For calls whose reply is not read. */
export const asNothing = () => {};

/** The list of a reply that is the list itself; anything else is no list, `items` included. */
export const asArray = <T>({ data }: { data: unknown }): T[] => (Array.isArray(data) ? data : []);

/** The record that a reply may hold; null when it has no body. */
export const asCreated = <T>({ data }: { data: T }): T | null => data || null;
