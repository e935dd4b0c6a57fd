import { moment } from '../../kit/random';
import { carryOut, makeCounts, makeReservations } from '../../stock/demo/stock';
import { usesOf } from '../../stock/demo/uses';
import type { Count } from '../../stock/inventory';
import { type Movement, post, reverse, type Stock } from '../../stock/movements';
import { makeReceipts, makeTillDraft } from './receipts';
import { makeReturns } from './returns';
import { makeSales } from './sales';

/** Three months of the stock. All of it happens day after day by the rules of the journal, so nothing runs short. */
export function makeHistory(stock: Stock & { inventories: Count[] }) {
  const deliveries = makeReceipts();
  const sales = makeSales(deliveries);
  const returns = makeReturns(deliveries);
  const counts = makeCounts();

  const calendar: { age: number; happen: () => void }[] = [];
  const onDay = (age: number, happen: () => void) => calendar.push({ age, happen });
  const wait = (...entries: Movement[]) => stock.movements.push(...entries);

  for (const [index, { age, receipt, goods }] of deliveries.entries()) {
    if (receipt.status === 'draft' || receipt.status === 'waiting') wait(...goods);
    else onDay(age, () => post(stock, goods));
    if (receipt.status === 'cancelled') {
      onDay(age - 1, () => reverse(stock, goods, 'Привезли не тот металл', moment(1 - age, 10)));
    }
    if (receipt.status !== 'confirmed' || receipt.to_location_id === 'warehouse-transit') continue;
    for (const use of goods.flatMap((line, place) => usesOf(line, age, index + place))) {
      if (use.age > 0) onDay(use.age, () => post(stock, [use.entry]));
    }
  }
  for (const { age, goods } of sales) onDay(age, () => post(stock, goods));
  for (const { age, made, entry } of returns) {
    if (made.status === 'confirmed') onDay(age, () => post(stock, [entry]));
    else wait(entry);
  }
  for (const { age, count } of counts) onDay(age, () => carryOut(stock, count));
  for (const { happen } of calendar.sort((a, b) => b.age - a.age)) happen();

  stock.reservations.push(...makeReservations(stock));
  stock.inventories.push(...counts.map(({ count }) => count));

  return {
    receipts: [...deliveries.map(({ receipt }) => receipt), makeTillDraft()],
    returns: returns.map(({ made }) => made),
    sales: sales.map(({ sale }) => sale),
  };
}
