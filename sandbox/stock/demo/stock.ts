import type { Row } from '../../db';
import { day, moment, rows } from '../../kit/random';
import { makeMaterials } from '../../materials/demo/materials';
import { makeReceipts } from '../../materials/demo/receipts';
import { makeReturns } from '../../materials/demo/returns';
import { makeSales } from '../../materials/demo/sales';
import { bookLines, type Count, settle } from '../inventory';
import { balancesOf, type Movement, post, reverse, type Stock } from '../movements';
import { SITES, usesOf } from './uses';

const COUNTS: [place: 'warehouse' | 'object', id: string, status: Count['status'], age: number][] = [
  ['warehouse', 'warehouse-1', 'draft', 1],
  ['warehouse', 'warehouse-3', 'posted', 15],
  ['object', 'object-2', 'cancelled', 40],
];
// What was found at the first lines of a count beyond the books.
const FOUND = [-1, 2];

const LOTS: [material: number, number: string, expiresIn: number, supplier: number, serials?: string[]][] = [
  [11, 'Ц-2210', -6, 2],
  [38, 'ГШ-077', 19, 5],
  [39, 'ФШ-118', 160, 5],
  [43, 'КП-401', 24, 5],
  [29, 'МБ-15', 300, 1],
  [49, 'СВ-36', 1400, 6, ['SN-36001', 'SN-36002', 'SN-36003']],
];

const makeLots = (): Row[] =>
  rows(
    'lot',
    LOTS.map(([material, number, expiresIn, supplier, serials = []]) => ({
      material_id: `material-${material}`,
      number,
      expiry_date: day(expiresIn),
      serials,
      counterparty_id: `counterparty-${supplier}`,
    })),
  );

const makeCounts = () =>
  COUNTS.map(([location_type, location_id, status, age], index) => {
    const count: Count = {
      id: `inventory-${index + 1}`,
      number: `ИНВ-${COUNTS.length - index}`,
      count_date: day(-age),
      status,
      location_type,
      location_id,
      comment: status === 'posted' ? 'Плановая, раз в квартал' : null,
      created_by_name: 'Кравцов Илья',
      lines: [],
    };
    return { age, count };
  });

function carryOut(stock: Stock, count: Count) {
  count.lines = bookLines(stock, count);
  if (count.status !== 'posted') return;
  count.lines = count.lines.map((line, index) => ({
    ...line,
    fact_quantity: line.book_quantity + (FOUND[index] ?? 0),
  }));
  settle(stock, count);
}

/** A part of what lies in the warehouses is promised to sites. */
const makeReservations = ({ movements }: Stock): Row[] =>
  rows(
    'reservation',
    balancesOf(movements)
      .filter(({ location_type, quantity }) => location_type === 'warehouse' && quantity > 5)
      .filter((_, index) => index % 14 === 3)
      .map(({ material_id, location_type, location_id, quantity }, index) => ({
        material_id,
        location_type,
        location_id,
        quantity: Math.round(quantity * 0.2),
        work_object_id: SITES[index % SITES.length]?.[0],
        created_by_name: 'Кравцов Илья',
        comment: index % 2 ? null : 'Под монтаж на следующей неделе',
      })),
  );

/** Three months of the stock. All of it happens day after day by the rules of the journal, so nothing runs short. */
export function makeStock() {
  const stock: Stock = { materials: makeMaterials(), movements: [], reservations: [] };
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

  return {
    movements: stock.movements,
    reservations: makeReservations(stock),
    lots: makeLots(),
    receipts: deliveries.map(({ receipt }) => receipt),
    returns: returns.map(({ made }) => made),
    sales: sales.map(({ sale }) => sale),
    inventories: counts.map(({ count }) => count),
  };
}
