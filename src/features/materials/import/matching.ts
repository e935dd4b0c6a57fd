import type { Id } from '@/api/common/types';
import type { FiscalReceipt } from '@/api/materials/fiscalReceipts';
import type { Counterparty } from '@/api/people/counterparties';

type Seller = Pick<FiscalReceipt, 'seller_title' | 'seller_inn' | 'seller_phone' | 'seller_address'>;

/** Fills the form that makes a counterparty of a receipt's seller. */
export interface CounterpartySuggestion {
  title: string;
  inn: string;
  phone: string;
  address: string;
  entityType: 'entrepreneur' | 'legal';
}

/** A name as it is compared: letter case, quotation marks and runs of blanks make no difference. */
export const normalizeTitle = (value: unknown) =>
  String(value ?? '')
    .toLowerCase()
    .replace(/[«»"'`„“”]/g, '')
    .replace(/\s+/g, ' ')
    .trim();

/** Stands for a seller whose name the receipt lacks. */
export const NO_SELLER = 'Продавец не указан';

export const normalizeInn = (value: unknown) => String(value ?? '').replace(/\D/g, '');

export const isValidInn = (value: unknown) => [10, 12].includes(normalizeInn(value).length);

/** A stored INN is a number, which has lost its leading zeros. */
export const innKey = (value: unknown) => normalizeInn(value).replace(/^0+/, '');
const inventoryKey = (value?: string | null) => value?.trim().toLowerCase() ?? '';

/** An empty key matches nothing. */
const firstWith = <T>(key: string, records: readonly T[], keyOf: (record: T) => string) =>
  (key && records.find((record) => keyOf(record) === key)) || null;

const matchTitle = <T extends { title: string }>(title: string | null | undefined, records: readonly T[]) =>
  firstWith(normalizeTitle(title), records, (record) => normalizeTitle(record.title));

export { matchTitle as matchMaterial };

export const matchToolByInventory = <T extends { inventory_number?: string | null }>(
  tools: readonly T[],
  number: string | null | undefined,
) => firstWith(inventoryKey(number), tools, (tool) => inventoryKey(tool.inventory_number));

export function matchCounterparty(
  seller: Seller,
  counterparties: readonly Counterparty[],
): { id: Id; by: 'inn' | 'title' } | null {
  const byInn = firstWith(innKey(seller.seller_inn), counterparties, ({ INN }) => innKey(INN));
  if (byInn) return { id: byInn.id, by: 'inn' };
  const byTitle = matchTitle(seller.seller_title, counterparties);
  return byTitle && { id: byTitle.id, by: 'title' };
}

export function counterpartySuggestion(seller: Seller): CounterpartySuggestion | null {
  const title = seller.seller_title?.trim();
  if (!title || title === NO_SELLER) return null;
  const inn = isValidInn(seller.seller_inn) ? normalizeInn(seller.seller_inn) : '';
  return {
    title,
    inn,
    phone: seller.seller_phone?.trim() ?? '',
    address: seller.seller_address?.trim() ?? '',
    entityType: inn.length === 12 ? 'entrepreneur' : 'legal',
  };
}
