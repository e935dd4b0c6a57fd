import { titleOf } from '../kit/collection';
import type { Db } from '../kit/db';

/** The name of a place; a warehouse without an id is the main one. */
export function placeName(db: Db, type: unknown, id: unknown) {
  if (type === 'object') return titleOf(db.objects, id);
  return type === 'warehouse' ? (id ? titleOf(db.warehouses, id) : 'Основной склад') : null;
}

/** The name of a person or a firm: "worker", "user" or "counterparty". */
export function recipientName(db: Db, type: unknown, id: unknown) {
  if (type === 'counterparty') return titleOf(db.counterparties, id);
  const person = [...(type === 'worker' ? db.workers : db.users)].find((row) => row.id === id);
  return person ? [person.surname, person.name].filter(Boolean).join(' ') : null;
}
