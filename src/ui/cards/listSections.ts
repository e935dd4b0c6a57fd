import { detailFromError, NotKeptError } from '@/core/server/errors';
import type { CardRow, CardSection } from './operationCardModel';

/** One of the lists of a card, each of which may fail without the others. */
export interface CardList<T> {
  items: T[];
  error?: string;
}

export const readCardList = <T>(read: Promise<T[]>, fallback: string): Promise<CardList<T>> =>
  read.then(
    (items) => ({ items }),
    (failure) => ({ items: [], error: detailFromError(failure, fallback) }),
  );

/** Stops a step that is judged by such lists while one of them couldn't be read: for the `seen` of `asShown`. */
export function needLists(...lists: Pick<CardList<unknown>, 'error'>[]) {
  const error = lists.find((list) => list.error)?.error;
  if (error) throw new NotKeptError(error);
}

/** A list under its count, or nothing for an empty one. What couldn't be read is said, so that it doesn't look like none. */
export function listSection<T>(
  { items, error }: CardList<T>,
  { title, ...section }: Pick<CardSection, 'key' | 'title' | 'icon'>,
  toRows: (items: T[]) => CardRow[],
  reload: () => unknown,
): CardSection[] {
  if (error) {
    const failure: CardRow = { label: error, value: 'Повторить', onPress: reload, icon: 'alert-circle-outline' };
    return [{ ...section, title, rows: [failure] }];
  }
  return items.length ? [{ ...section, title: `${title} (${items.length})`, rows: toRows(items) }] : [];
}
