import type { FiscalGood } from '@/api/materials/fiscalReceipts';
import { sheetUrl } from '../../kit/files';
import { day, rows } from '../../kit/random';

export const SHOP = {
  seller_title: 'ООО «Стройснаб»',
  seller_inn: '4027111222',
  seller_phone: '+74842550101',
  seller_address: 'г. Калуга, ул. Московская, 250',
};

export const good = (name: string, quantity: number, price: number): FiscalGood => ({
  name,
  quantity,
  price,
  sum: quantity * price,
});

const bought = (age: number, ...goods_list: FiscalGood[]) => ({
  receipt_date: day(-age),
  receipt_time: '11:24',
  total: goods_list.reduce((total, { sum }) => total + sum, 0),
  goods_list,
});

/** One of a known supplier, read from its QR code; one of a stranger, read from its photo; one behind a draft. */
export const makeFiscalReceipts = () =>
  rows('fiscal', [
    { ...SHOP, ...bought(6, good('Саморез 4,2×75', 200, 250), good('Перфоратор 800 Вт', 1, 890_000)) },
    {
      seller_title: 'ИП Зайцев Олег Ильич',
      seller_inn: '402801234567',
      document_number: '418',
      photo_url: sheetUrl('Чек 418'),
      ...bought(2, good('Перчатки рабочие', 10, 9000), good('Доставка', 1, 150_000)),
    },
    {
      ...SHOP,
      photo_url: sheetUrl('Чек 1207'),
      ...bought(1, good('Болгарка 125 мм', 1, 540_000), good('Доставка', 1, 60_000)),
    },
  ]);
