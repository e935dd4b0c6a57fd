/*
 * Pins down the rounding and modes of computeLine: 3 × 333.33 inclusive at 22 gives 999.99 × 100 /
 * 122 = 819.66 before tax, which leaves 180.33 as tax.
 */
import { computeLine } from './vat';

test.each([
  [3, 333.33, 22, 'exclusive', [999.99, 220, 1219.99]],
  [3, 333.33, 22, 'inclusive', [819.66, 180.33, 999.99]],
  [1, 100, 10, 'inclusive', [90.91, 9.09, 100]],
  [3, 0.333, 22, null, [1, 0.22, 1.22]],
  [1, 0.05, 10, 'exclusive', [0.05, 0.01, 0.06]],
  [2, 50, 0, 'inclusive', [100, 0, 100]],
  [2, 50, null, 'exclusive', [100, 0, 100]],
] as const)('%s × %s at %s, %s', (quantity, price, rate, mode, [amountExVat, vatAmount, amountWithVat]) =>
  expect(computeLine(quantity, price, rate, mode)).toEqual({ amountExVat, vatAmount, amountWithVat }),
);
