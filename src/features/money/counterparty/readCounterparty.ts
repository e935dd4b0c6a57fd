/*
 * Gathers what the counterparty page shows in one read: first the counterparty itself, then its
 * dealings, all at the same time.
 */
import type { Id } from '@/api/common/types';
import { listSaleDocuments } from '@/api/materials/saleDocuments';
import { listCounterpartyOffsets, listCounterpartyServices } from '@/api/money/counterpartyServices';
import { getFinanceOperations, getFinanceOperationsSummary } from '@/api/money/finance';
import { getSettlement } from '@/api/money/settlement';
import { getCounterparty } from '@/api/people/counterparties';
import { getMovements } from '@/api/stock/movements';

/**
 * Derived from the function below, so a part added to its result reaches the card's types by
 * itself.
 */
export type CounterpartyDealings = Awaited<ReturnType<typeof readCounterparty>>;

/**
 * Turns a failed list into an empty one, which the card then leaves out like a list without
 * records.
 */
const orNone = <T>(list: Promise<T[]>) => list.catch((): T[] => []);

/** A counterparty and its latest dealings. A part that fails, as one the user has no right to, is left out. */
export async function readCounterparty(org: Id, id: Id) {
  // Awaited alone and without a catch: if it fails, the whole read fails and none of the dealings
  // are asked for.
  const counterparty = await getCounterparty(id);
  // Each list is limited to 20 records, so counts and sums made from these lists cover no more
  // than that.
  const latest = { counterparty_id: id, limit: 20 };
  // The names on the left match the requests by position, so both must be changed together.
  const [operations, movements, services, sales, summary, offsets, settlement] = await Promise.all([
    orNone(getFinanceOperations(org, latest)),
    orNone(getMovements(org, latest)),
    orNone(listCounterpartyServices(org, latest)),
    orNone(listSaleDocuments(org, latest)),
    getFinanceOperationsSummary(org, { counterparty_id: id }),
    orNone(listCounterpartyOffsets(org, latest)),
    getSettlement(org, id).catch(() => undefined),
  ]);
  return { counterparty, operations, movements, services, sales, totals: summary?.totals, offsets, settlement };
}
