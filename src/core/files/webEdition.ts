/** Saves a file that only the web edition hands out, and answers whether it did: the phone keeps nothing. */
export const saveInWebEdition = (_content: Blob, _fileName: string): boolean => false;
