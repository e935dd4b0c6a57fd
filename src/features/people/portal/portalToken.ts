import { deleteItem, readItem, writeItem } from './lastingStore';

const keyOf = (link: string) => `worker_token_${link}`;

export const readPortalToken = (link: string) => readItem(keyOf(link));

export const keepPortalToken = (link: string, token: string) => writeItem(keyOf(link), token);

/** The refusal of an old token may come when a newer one is kept already. */
export async function dropPortalToken(link: string, refused: string) {
  if ((await readPortalToken(link)) === refused) await deleteItem(keyOf(link));
}
