/*
 * Checks money arithmetic by its results and, where an error is expected, by its types; those
 * marked calls still run, but nothing reads what they return.
 */
import { kopecks, money } from './format';
import { inKopecks, type Roubles, roundKopecks, roundQuantity, sumOf, sumRoubles } from './numbers';

test('decimals that come as text count as numbers', () => {
  const amounts = ['12.50', 1, null, '0.25'];
  // Null adds 0, so the sum is 12.5 + 1 + 0 + 0.25.
  expect([sumOf(amounts, (one) => one), sumRoubles(amounts, (one) => one)]).toEqual([13.75, 13.75]);
  expect([roundQuantity('2.500'), roundKopecks('12.506')]).toEqual([2.5, 12.51]);
});

// `npm run types` fails when one of these lines begins to compile.
test('the compiler refuses kopecks for roubles, and roubles for kopecks', () => {
  const price: Roubles = 12.5;
  const paid = inKopecks(price);
  // @ts-expect-error
  money(paid);
  // @ts-expect-error
  kopecks(price);
  // @ts-expect-error
  money(sumOf([paid], (one) => one));
  // 12.5 roubles became 1250 kopecks; dividing by 100 brings both to "12,50 ₽".
  expect(kopecks(paid)).toBe(money(price));
});
