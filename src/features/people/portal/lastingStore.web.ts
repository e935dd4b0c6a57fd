// A link in an SMS opens a new tab each time: a token that went with its tab would cost a new code at every visit.
export const readItem = async (key: string) => localStorage.getItem(key);
export const writeItem = async (key: string, value: string) => localStorage.setItem(key, value);
export const deleteItem = async (key: string) => localStorage.removeItem(key);
