// A browser has no secure store: what is secret lives as long as its tab, a reload included.
export const readItem = async (key: string) => sessionStorage.getItem(key);
export const writeItem = async (key: string, value: string) => sessionStorage.setItem(key, value);
export const deleteItem = async (key: string) => sessionStorage.removeItem(key);
