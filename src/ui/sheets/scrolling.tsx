/** How long lists keep up with a finger: rows are drawn this far ahead. */
export const scrolling = { drawDistance: 1000 };
