/*
 * Collects all that an object's card shows. The object is read first and the rest is then asked
 * for at once, with lists going through readCardList and single records through ifRead. The
 * outcome is one plain record that the screen holds and can update in part.
 */
import type { Id } from '@/api/common/types';
import { getFinanceOperations, getFinanceOperationsSummary, getFinanceSummary } from '@/api/money/finance';
import { getFinanceSettings } from '@/api/money/financeSettings';
import { getConsumption } from '@/api/stock/consumption';
import { getMovements } from '@/api/stock/movements';
import { getBalances } from '@/api/stock/stock';
import { getObjectBudget, getWorkObject } from '@/api/work/workObjects';
import { getWorkOrders } from '@/api/work/workOrders';
import { readCardList } from '@/ui/cards/listSections';

/** Undefined when it couldn't be read, null when the server has none. */
const ifRead = <T>(read: Promise<T>) =>
  read.then(
    (data) => data || null,
    () => undefined,
  );

/** An object with what the other areas know of it; each of those may fail without the rest. */
export async function readObjectCard(org: Id, id: Id) {
  // Not wrapped, so a failure here rejects the whole read before the other requests are sent.
  const object = await getWorkObject(id);
  const own = { work_object_id: id };
  // Results are matched by position: a request added or moved must be added or moved in the names
  // as well.
  const [movements, operations, orders, balances, flow, budget, summary, settings, consumption] = await Promise.all([
    readCardList(getMovements(org, { ...own, limit: 20 }), 'Не удалось загрузить движения'),
    readCardList(getFinanceOperations(org, { ...own, limit: 20 }), 'Не удалось загрузить операции'),
    readCardList(getWorkOrders(org, { object_id: id }), 'Не удалось загрузить наряды'),
    readCardList(getBalances(org, { object_id: id }), 'Не удалось загрузить остатки'),
    getFinanceOperationsSummary(org, own),
    ifRead(getObjectBudget(org, id)),
    ifRead(getFinanceSummary(org)),
    ifRead(getFinanceSettings(org)),
    ifRead(getConsumption(org, { ...own, group_by: 'material' })),
  ]);
  return {
    object,
    movements,
    operations,
    orders,
    balances,
    totals: flow?.totals,
    budget,
    summary,
    settings,
    consumption,
  };
}

/**
 * Derived from the return value, so a field added there reaches objectSections without a second
 * declaration.
 */
export type ObjectCard = Awaited<ReturnType<typeof readObjectCard>>;
