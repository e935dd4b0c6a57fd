/** The list of a reply that is the list itself; anything else is no list, `items` included. */
export const asArray = <T>({ data }: { data: unknown }): T[] => (Array.isArray(data) ? data : []);

/** The record that a create may answer with; null when the reply has no body. */
export const asCreated = <T>({ data }: { data: T }): T | null => data || null;
