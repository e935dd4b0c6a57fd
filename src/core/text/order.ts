import { textOf } from './text';

type Text = string | number | null | undefined;

const russian = new Intl.Collator('ru', { sensitivity: 'base' });

/** Russian alphabetical order, whatever the case. */
export const compareRu = (a: Text, b: Text) => russian.compare(textOf(a), textOf(b));

/** Character by character, which is how the server's dates and ids sort. */
export const compareCodes = (a: string, b: string) => Number(a > b) - Number(a < b);
