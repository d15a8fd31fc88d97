import type { CartLine } from '@/records/cart';
import { buildSaleDraft, toDraftItem } from '../sale/sale-draft';
import { defaultDelivery, fulfillmentOf, type PaymentStatus, refuseDelivery, refusePayment } from './checkout-rules';

const line = (fields: Partial<CartLine>) =>
  toDraftItem({ title: 'Tote', price: 10, total_price: 10, ...fields } as CartLine);

test.each<[PaymentStatus, number, number, string | undefined]>([
  ['paid', 1000, 1000, undefined],
  ['paid', 900, 1000, 'The amount received is less than the sale total'],
  ['paid', 1100, 1000, 'The amount received cannot exceed'],
  ['partial', 1, 1000, undefined],
  ['partial', 0, 1000, 'You cannot mark sale as partial with zero payment'],
  ['partial', 1000, 1000, 'Payment equals total'],
  ['partial', Number.NaN, 1000, 'Enter a valid payment amount'],
  // A sale for nothing is free under every name.
  ['paid', 0, 0, 'Zero payment is not allowed'],
  ['free', 0, 1000, 'Zero payment is not allowed'],
])('%s with %d of %d: %s', (status, received, total, refusal) => {
  const refused = refusePayment({ status, received, total, zeroPaymentAllowed: false })?.message;
  expect(refused?.startsWith(refusal ?? '?') ?? refusal === undefined).toBe(true);
});

test('where a sale may be free, nothing has to be paid', () => {
  expect(refusePayment({ status: 'paid', received: 0, total: 0, zeroPaymentAllowed: true })).toBeUndefined();
  expect(refusePayment({ status: 'free', received: 0, total: 9, zeroPaymentAllowed: true })).toBeUndefined();
});

test('back-ordered units are not handed over', () => {
  const inStock = buildSaleDraft([line({ quantity: 3, available_qty: 3, backordered_qty: 0 })]);
  const some = buildSaleDraft([line({ quantity: 3, available_qty: 2, backordered_qty: 1 })]);
  const none = buildSaleDraft([line({ quantity: 3, available_qty: 0, backordered_qty: 3 })]);
  expect([inStock, some, none].map(defaultDelivery)).toEqual(['delivered', 'partial', 'not_delivered']);
  expect([inStock, some, none].map((sale) => fulfillmentOf('not_delivered', sale))).toEqual([
    'reserved',
    'reserved',
    'backordered',
  ]);
});

test('a partial delivery hands over something and keeps something back', () => {
  const item = line({ quantity: 3, available_qty: 3 });
  const delivered = { ...item, delivered_qty: 3, reserved_qty: 0 };
  expect(refuseDelivery('partial', [item], 0)?.message).toMatch('must be delivered');
  expect(refuseDelivery('partial', [delivered], 0)?.message).toMatch('must be reserved');
  expect(refuseDelivery('partial', [delivered], 1)).toBeUndefined();
  expect(refuseDelivery('partial', [{ ...item, delivered_qty: 1, reserved_qty: 2 }], 0)).toBeUndefined();
});
