import { roundKopecks, roundQuantity, sumOf, sumRoubles } from './numbers';

test('decimals that come as text count as numbers', () => {
  const amounts = ['12.50', 1, null, '0.25'];
  expect([sumOf(amounts, (one) => one), sumRoubles(amounts, (one) => one)]).toEqual([13.75, 13.75]);
  expect([roundQuantity('2.500'), roundKopecks('12.506')]).toEqual([2.5, 12.51]);
});
