/**
 * Builds a server path and encodes every inserted value, so that a text from outside never steers it:
 * path`organizations/${org}/materials/${id}`
 */
export const path = (parts: TemplateStringsArray, ...values: (string | number)[]) =>
  parts.reduce((built, part, index) => built + segment(values[index - 1]) + part);

function segment(value?: string | number) {
  // With nothing in its place the path would name something else, such as the whole list.
  if (value === undefined || value === '') throw new Error('A server path lacks a value');
  // A lone "." or ".." would still climb the path after encoding.
  return encodeURIComponent(value).replace(/^\.{1,2}$/, (dots) => dots.replace(/\./g, '%252E'));
}
