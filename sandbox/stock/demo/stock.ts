import type { Row } from '../../kit/db';
import { day, rows } from '../../kit/random';
import { bookLines, type Count, settle } from '../inventory';
import { balancesOf, type Stock } from '../movements';
import { SITES } from './uses';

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

export const makeLots = (): Row[] =>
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

export const makeCounts = () =>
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

export function carryOut(stock: Stock, count: Count) {
  count.lines = bookLines(stock, count);
  if (count.status !== 'posted') return;
  count.lines = count.lines.map((line, index) => ({
    ...line,
    fact_quantity: line.book_quantity + (FOUND[index] ?? 0),
  }));
  settle(stock, count);
}

/** A part of what lies in the warehouses is promised to sites. */
export const makeReservations = ({ movements }: Stock): Row[] =>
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
