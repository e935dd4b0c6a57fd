import { onStored } from '@/core/session/tabStorage';
import { deleteItem, readItem, writeItem } from './lastingStore';

const keyOf = (link: string) => `worker_token_${link}`;

export const readPortalToken = (link: string) => readItem(keyOf(link));

export const keepPortalToken = (link: string, token: string) => writeItem(keyOf(link), token);

export const forgetPortalToken = (link: string) => deleteItem(keyOf(link));

/** Tells when another tab of the browser has signed the worker in or out; gives the way to stop it. */
export const onPortalToken = (link: string, tell: (token: string | null) => void) =>
  onStored(keyOf(link), () => void readPortalToken(link).then(tell));

/** The refusal of an old token may come when a newer one is kept already. */
export async function dropPortalToken(link: string, refused: string) {
  if ((await readPortalToken(link)) === refused) await forgetPortalToken(link);
}
