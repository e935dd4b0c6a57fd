import type { ServiceCatalogItem, ServiceIncomeBody } from '@/api/money/soldServices';
import type { Row } from '../../kit/db';
import { day, moment, rows } from '../../kit/random';

/** An accrual as it is stored: its sums and its status follow from these. */
export interface Accrual extends ServiceIncomeBody, Row {
  number: string;
  is_canceled: boolean;
  payments: { amount: number; moment: string }[];
}

const PRICES: [title: string, unit: string, sale: number | null, purchase: number | null, vat: number | null][] = [
  ['Аренда экскаватора с машинистом', 'час', 3500, 2600, 22],
  ['Аварийный выезд бригады', 'выезд', 12000, null, 22],
  ['Вывоз строительного мусора', 'рейс', 9000, 6500, 22],
  ['Технический надзор', 'мес.', 85000, null, null],
  ['Геодезическая разбивка', 'усл.', null, 18000, 0],
];

/** What of the price list, how much, to whom, where, how many days ago, and what was paid of it. */
const ACCRUALS: [item: number, quantity: number, client: number, object: number, age: number, paid: number | null][] = [
  [1, 16, 11, 2, 3, 0],
  [2, 1, 0, 0, 6, 0],
  [4, 2, 16, 5, 19, 85000],
  [3, 4, 14, 0, 24, null],
  [3, 6, 11, 3, 33, 54000],
  [1, 40, 12, 7, 47, 100000],
];

export function makeSoldServices(): { serviceCatalog: ServiceCatalogItem[]; serviceIncomes: Accrual[] } {
  const serviceCatalog = rows(
    'price',
    PRICES.map(([title, unit, sale_price, price, vat_rate]) => ({
      title,
      unit,
      sale_price,
      price,
      vat_rate,
      category: 'услуги',
    })),
  );
  const accruals = ACCRUALS.map(([item, quantity, client, object, age, paid], index) => {
    const { id = null, title = '', sale_price, vat_rate = null } = serviceCatalog[item - 1] ?? {};
    return {
      number: `УС-${ACCRUALS.length - index}`,
      title,
      service_id: id,
      counterparty_id: client ? `counterparty-${client}` : null,
      work_object_id: object ? `object-${object}` : null,
      quantity,
      price: sale_price ?? 0,
      vat_rate,
      category: 'услуги',
      due_date: client ? day(14 - age) : null,
      comment: null,
      is_canceled: paid === null,
      payments: paid ? [{ amount: paid, moment: moment(5 - age, 11) }] : [],
    };
  });
  return { serviceCatalog, serviceIncomes: rows('accrual', accruals) };
}
