/*
 * Checks how cart lines become the payload of a sale, and how carts and sales get their names. The
 * lines pass through toDraftItem, buildSaleDraft and buildSalePayload in turn.
 */
import type { CartLine } from '@/records/cart';
import { generateCartReference, generateSaleReference } from './references';
import { buildSaleDraft, buildSalePayload, type CheckoutValues, toDraftItem } from './sale-draft';

const line = (variant_id: number, quantity: number, more: Partial<CartLine> = {}) =>
  ({
    variant_id,
    title: `Variant ${variant_id}`,
    quantity,
    available_qty: quantity,
    stock_available_qty: 9,
    qty_from_reserved: 0,
    backordered_qty: 0,
    price: 8.7,
    total_price: 8.7 * quantity,
    ...more,
  }) as CartLine;

test.each<[CheckoutValues['fulfillment_status'], delivered: number, reserved: number]>([
  ['delivered', 4, 0],
  ['partial', 1, 3],
  ['reserved', 0, 4],
  ['backordered', 0, 4],
])('a cart is sold, %s', (fulfillment_status, delivered_qty, reserved_qty) => {
  // Variant 7 wants five units with four at hand, and variant 8 has none, so it must drop out of
  // the payload.
  const items = [line(7, 5, { available_qty: 4, backordered_qty: 1 }), line(8, 0), line(9, 3)].map(toDraftItem);
  // The one unit set as delivered counts for 'partial' alone: 1 goes out and 3 of the 4 stay
  // reserved.
  const draft = buildSaleDraft([{ ...items[0], delivered_qty: 1 } as never, ...items.slice(1)]);
  const values = {
    amount_paid: 69.6,
    payment_status: 'paid',
    payment_method: 'cash',
    delivery_method: 'home',
  } as const;
  const payload = buildSalePayload({ ...values, fulfillment_status }, draft, { title: 'A', store: 12, product: 0 });
  // Eight units are 5 + 3, and 8 × 8.7 is 69.6.
  expect(payload).toMatchObject({ quantity: 8, total_price: 69.6, store: 12, product: 0 });
  expect(payload).not.toHaveProperty('customer');
  expect(payload.items.map(({ variant_id }) => variant_id)).toEqual([7, 9]);
  expect(payload.items[0]).toMatchObject({ quantity: 5, backordered_qty: 1, delivered_qty, reserved_qty });
  expect(payload.items[1]).toMatchObject({ total_price: 26.1, title: 'Variant 9' });
});

test('carts and sales are named after their day', () => {
  const day = new Date(2026, 11, 3);
  // Two of the titles bear this day, so the next number is 3.
  expect(generateCartReference(['C261203-1', 'C261202-2', undefined, 'C261203-4'], day)).toBe('C261203-3');
  // Numbers are padded to four digits but never cut.
  expect([0, 41, 9999].map((index) => generateSaleReference(12, index, day))).toEqual([
    'S12-20261203-0001',
    'S12-20261203-0042',
    'S12-20261203-10000',
  ]);
});
