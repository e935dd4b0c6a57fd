import type { Roubles } from '@/api/common/types';
import type { VatMode } from '@/api/stock/movements';
import { roundKopecks } from '@/core/text/numbers';

/** In per cent. Null, "without VAT", is computed like 0 but sent apart from it. */
export type VatRate = number | null;

export const DEFAULT_VAT_RATE = 22;

/** The rates that a form offers. */
export const VAT_RATES = [
  { value: '22', label: '22%' },
  { value: '10', label: '10%' },
  { value: '0', label: '0%' },
  { value: 'none', label: 'Без НДС' },
];

/** The same rates, each with the name of the tax. */
export const VAT_RATE_OPTIONS = [
  { value: '22', label: 'НДС 22%' },
  { value: '10', label: 'НДС 10%' },
  { value: '0', label: 'НДС 0%' },
  { value: 'none', label: 'Без НДС' },
];

/** A stored rate that is no longer offered goes back as it came. */
export const formToVat = (choice: string): VatRate => (choice === 'none' ? null : Number(choice));

export interface LineAmounts {
  amountExVat: Roubles;
  vatAmount: Roubles;
  amountWithVat: Roubles;
}

/** The sums of a line of a sale or a receipt: the tax is carved out of an inclusive price, and put on any other. */
export function computeLine(quantity: number, price: Roubles, rate: VatRate, mode?: VatMode | null): LineAmounts {
  const amount = roundKopecks(quantity * price);
  if (!rate) return { amountExVat: amount, vatAmount: 0, amountWithVat: amount };
  if (mode === 'inclusive') {
    const amountExVat = roundKopecks((amount * 100) / (100 + rate));
    return { amountExVat, vatAmount: roundKopecks(amount - amountExVat), amountWithVat: amount };
  }
  const vatAmount = roundKopecks((amount * rate) / 100);
  return { amountExVat: amount, vatAmount, amountWithVat: roundKopecks(amount + vatAmount) };
}
