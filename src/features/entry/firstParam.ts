/** An address may give a parameter more than once; the first counts. */
export const firstParam = (value?: string | string[]) => (Array.isArray(value) ? value[0] : value);
