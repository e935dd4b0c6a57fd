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
