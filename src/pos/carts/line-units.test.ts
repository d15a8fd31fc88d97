import type { CartLine } from '@/records/cart';
import { lineTotal, maxUnits, withUnits } from './line-units';

const line = {
  quantity: 5,
  price: 8.7,
  total_price: 43.5,
  available_qty: 3,
  stock_available_qty: 2,
  qty_from_reserved: 1,
  backordered_qty: 2,
} as CartLine;

test('a smaller quantity gives back back-ordered units first', () => {
  const three = withUnits(line, 3);
  expect(three).toMatchObject({ quantity: 3, available_qty: 3, qty_from_reserved: 1, backordered_qty: 0 });
  expect(three.total_price).toBe(26.1);
  expect([maxUnits(line), maxUnits(three)]).toEqual([5, 3]);
});

test.each([
  [0, 1],
  [99, 5],
])('%d units become %d', (wanted, quantity) => expect(withUnits(line, wanted).quantity).toBe(quantity));

test('a line total is rounded to cents', () => {
  expect([lineTotal(8.7, 3), lineTotal(Number('.'), 3)]).toEqual([26.1, 0]);
});
