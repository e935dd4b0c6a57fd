import { roundKopecks } from '@/core/text/numbers';

/** The sums of a line. Its price holds the tax ("inclusive") or gets it on top; it is kept without. */
export function taxed(quantity: number, price: number, vat_rate: number | null, vat_mode: unknown = 'exclusive') {
  const share = 1 + (vat_rate ?? 0) / 100;
  const net = vat_mode === 'inclusive' ? price / share : price;
  const amount = roundKopecks(quantity * net);
  const amount_with_vat = roundKopecks(quantity * net * share);
  return {
    price: roundKopecks(net),
    amount,
    vat_rate,
    vat_amount: roundKopecks(amount_with_vat - amount),
    amount_with_vat,
  };
}
