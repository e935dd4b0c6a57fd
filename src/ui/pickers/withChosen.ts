import type { Choices } from '@/core/screen/useList';

/** What a picker offers, with a record that the form itself has chosen: an archived or filtered one is in no list. */
export function withChosen<Row extends { id: string }, List extends Choices<Row>>(list: List, chosen?: Row): List {
  const { data } = list;
  const isMissing = chosen && data && !data.some(({ id }) => id === chosen.id);
  return isMissing ? { ...list, data: [...data, chosen] } : list;
}
