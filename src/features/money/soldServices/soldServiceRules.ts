/*
 * Turns the typed forms of sold services into request bodies, and records into the texts of their
 * rows. The read functions return either a value or an error text, never throw for bad input
 * themselves, and stop at the first problem found, so the order of checks decides which message
 * the user sees. The EMPTY constants define the forms' fields and starting values. Nothing here
 * keeps state or sends requests.
 */
import type { IsoDate, Roubles } from '@/api/common/types';
import type {
  AccrualSums,
  ServiceCatalogBody,
  ServiceCatalogItem,
  ServiceIncome,
  ServiceIncomeBody,
} from '@/api/money/soldServices';
import { dayRu, knownMoney, money, quantityText } from '@/core/text/format';
import { isGiven, roundKopecks } from '@/core/text/numbers';
import { parseNumber } from '@/core/text/parse';
import { type Reading, readAll, readDate, readNumber } from '@/core/text/read';
import { joinParts } from '@/core/text/text';

const DEFAULT_UNIT = 'усл.';
const DEFAULT_ARTICLE = 'услуги';
const NO_TITLE = 'Укажите название услуги';

/** A minus is a number all the same, and gets a text of its own. */
const SIGNED = { signed: true };

/**
 * An empty date is allowed and reads as null; a date that doesn't exist, such as 31.02.2026, gives
 * the error.
 */
const readDay = (text: string) => readDate(text, '', { error: 'Дата в формате ДД.ММ.ГГГГ' });

export const EMPTY_ACCRUAL = {
  item: '',
  title: '',
  client: '',
  object: '',
  quantity: '1',
  price: '',
  due: '',
  comment: '',
};

/** What choosing a row of the price list puts into the form. Choosing none leaves what is typed. */
export const pickedItem = (item?: ServiceCatalogItem): Record<string, string> =>
  item ? { item: item.id, title: item.title, price: String(item.sale_price ?? item.price ?? '') } : { item: '' };

/**
 * The chosen item comes separately because the form holds text alone: the service id, VAT rate and
 * article are taken from the item, while title and price are taken from the form, where the user
 * may have changed them.
 */
export function readAccrual(form: typeof EMPTY_ACCRUAL, item?: ServiceCatalogItem): Reading<ServiceIncomeBody> {
  const title = form.title.trim();
  // Empty or unreadable text becomes 0 and is caught by the check for a positive number. '1 234,5'
  // reads as 1234.5.
  const quantity = parseNumber(form.quantity) ?? 0;
  const price = parseNumber(form.price) ?? 0;
  const due = readDay(form.due);
  if (!title) return { error: NO_TITLE };
  if (quantity <= 0) return { error: 'Количество больше нуля' };
  // Must come before the check of the price's size: 'сто' has already become 0 above and would
  // otherwise be reported as too small instead of not a number.
  if (readNumber(form.price, '', SIGNED).error) return { error: 'Цена и НДС — числом' };
  if (price <= 0) return { error: 'Цена больше нуля' };
  if (due.error !== undefined) return { error: due.error };
  return {
    value: {
      title,
      counterparty_id: form.client || null,
      work_object_id: form.object || null,
      service_id: item?.id ?? null,
      quantity,
      price,
      vat_rate: item?.vat_rate ?? null,
      category: item?.category || DEFAULT_ARTICLE,
      due_date: due.value,
      comment: form.comment.trim() || null,
    },
  };
}

/**
 * The VAT rate is text like the other fields, since the form holds what is typed and readItem
 * makes the numbers.
 */
export const EMPTY_ITEM = {
  title: '',
  unit: DEFAULT_UNIT,
  salePrice: '',
  price: '',
  vat: '22',
  category: DEFAULT_ARTICLE,
};

export type ItemForm = typeof EMPTY_ITEM;

/**
 * Prices and VAT may be left empty and are then sent as null, but text that isn't a number is
 * refused. With sale price '1 500' and VAT '0' the body gets 1500 and 0, and an empty purchase
 * price gives null.
 */
export function readItem(form: ItemForm): Reading<ServiceCatalogBody> {
  const title = form.title.trim();
  if (!title) return { error: NO_TITLE };
  const { value: numbers } = readAll({
    price: readNumber(form.price, '', SIGNED),
    sale_price: readNumber(form.salePrice, '', SIGNED),
    vat_rate: readNumber(form.vat, '', SIGNED),
  });
  if (!numbers) return { error: 'Цена и НДС — числом' };
  // An absent number counts as 0 here, so it passes; zero is accepted too, unlike in an accrual's
  // price.
  if (Object.values(numbers).some((value) => (value ?? 0) < 0)) return { error: 'Цена и НДС — не меньше 0' };
  return {
    value: { title, unit: form.unit.trim() || DEFAULT_UNIT, ...numbers, category: form.category.trim() || null },
  };
}

export function readPayment(
  form: { amount: string; date: string },
  /** None while it isn't known for sure: the server decides. */
  remaining?: Roubles,
): Reading<{ amount: Roubles; date: IsoDate | null }> {
  // Empty or unreadable text becomes 0 and gets the same message as a zero amount.
  const amount = parseNumber(form.amount) ?? 0;
  const date = readDay(form.date);
  if (amount <= 0) return { error: 'Сумма больше нуля' };
  // The rest is rounded to kopecks, as in the proposed amount, so paying exactly what is proposed
  // passes. Against 100.1, an amount of 100.1 is accepted and 100.11 refused.
  if (isGiven(remaining) && amount > roundKopecks(remaining)) return { error: 'Сумма больше остатка' };
  return date.error === undefined ? { value: { amount, date: date.value } } : { error: date.error };
}

/**
 * Gives two lines: whom and what the accrual is for, then the sums. For 12 000 with 100 paid, the
 * second line ends with 100 paid and 11 900 owed; zero parts are left out.
 */
export function accrualTexts(income: ServiceIncome): string[] {
  const { counterparty_name, work_object_title, due_date, quantity, unit, price, amount, paid_amount, remaining } =
    income;
  return [
    joinParts([counterparty_name, work_object_title, due_date && `до ${dayRu(due_date)}`]) || 'без клиента и объекта',
    joinParts([
      `${quantityText(quantity, unit)} × ${money(price)} = ${money(amount)}`,
      paid_amount > 0 && `оплачено ${money(paid_amount)}`,
      remaining > 0 && `долг ${money(remaining)}`,
    ]),
  ];
}

/**
 * A missing VAT rate and a rate of 0 both read as 'без НДС', because Number gives 0 for null and
 * for 0.
 */
export const itemText = ({ unit, sale_price, price, vat_rate, category }: ServiceCatalogItem) =>
  joinParts([
    unit,
    isGiven(sale_price) && `продажа ${money(sale_price)}`,
    isGiven(price) && `закупка ${money(price)}`,
    Number(vat_rate) ? `НДС ${vat_rate}%` : 'без НДС',
    category,
  ]);

export const itemOption = ({ id, title, sale_price }: ServiceCatalogItem) => ({
  value: id,
  label: joinParts([title, knownMoney(sale_price)]),
});

/**
 * Shared by the debts and analytics rows, which both carry these three fields.
 */
export const sumsText = ({ accrued, paid, incomes_count }: AccrualSums) =>
  `Начислено ${money(accrued)} · оплачено ${money(paid)} · начислений ${incomes_count}`;
