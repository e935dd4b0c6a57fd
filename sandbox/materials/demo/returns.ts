/*
 * Makes demo returns to suppliers out of goods that the demo deliveries brought in. Each row names
 * a delivery and a line in it, both counted from one, and `givenBack` turns that movement into the
 * entry that leaves the same place. The ages have to stay below those of the deliveries, or goods
 * would go back before they came.
 */
import { moment } from '../../kit/random';
import type { Movement } from '../../stock/movements';
import { givenBack, type SupplierReturn } from '../returns';
import { historyOf } from './receipts';

const RETURNS: [
  delivery: number,
  line: number,
  status: 'confirmed' | 'waiting' | 'draft',
  age: number,
  reason: string,
][] = [
  [9, 3, 'confirmed', 52, 'Профиль другой толщины'],
  [13, 3, 'waiting', 4, 'Радиаторы с вмятинами'],
  [25, 3, 'draft', 1, 'Излишек по смете'],
];

/** A tenth of some delivered lines goes back. */
export const makeReturns = (deliveries: { goods: Movement[] }[]) =>
  RETURNS.flatMap(([delivery, line, status, age, reason], index) => {
    const original = deliveries[delivery - 1]?.goods[line - 1];
    // A row whose delivery, line or place is absent is dropped; the other rows keep their numbers,
    // since these come from the index.
    if (!original?.to_location_type || !original.to_location_id) return [];
    const id = `return-${index + 1}`;
    const return_date = moment(-age, 12);
    // The quantity is rounded to whole units and is at least one: 500 gives 50, while 4 gives 0.4
    // and so 1.
    const entry = givenBack(original, id, {
      original_movement_id: original.id,
      quantity: Math.max(1, Math.round(original.quantity / 10)),
      source_location_type: original.to_location_type,
      source_location_id: original.to_location_id,
    });
    const made: SupplierReturn = {
      id,
      number: `ВП-${index + 1}`,
      status,
      receipt_id: `receipt-${delivery}`,
      reason,
      comment: null,
      return_date,
      history: historyOf(id, status, age),
      ...(status === 'confirmed' && { finance_status: 'failed', finance_error: 'Финансовый сервис не ответил' }),
    };
    return [{ age, made, entry: { ...entry, movement_date: return_date } }];
  });
