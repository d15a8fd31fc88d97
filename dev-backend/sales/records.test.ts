/** @jest-environment node */
import type { SaleRecord } from '@/records/sale';
import { saleTotals } from './records';
import type { SaleRow } from './rows';

function pay(type: 'sale' | 'sale_refund', amount: number): SaleRecord {
  return {
    id: 1,
    record_type: 'payment',
    type,
    amount,
    method: 'cash',
    note: '',
    status: 'paid',
    prev_paid: 0,
    prev_refunded: 0,
    proof: null,
    created_at: '',
  };
}

/** Three units at 19.99. */
function sale(delivered: number, returned: number, records: SaleRecord[], more: Partial<SaleRow> = {}): SaleRow {
  const item = {
    id: 1,
    variant: 1,
    title: '',
    product_title: '',
    product_image: null,
    quantity: 3,
    price: 19.99,
    backordered_qty: 0,
  };
  return {
    id: 1,
    store: 1,
    sale_ref: '',
    title: '',
    sold_at: '',
    sold_by: 1,
    customer: null,
    delivery_method: 'pickup',
    items: [{ ...item, delivered_qty: delivered, returned_qty: returned }],
    free: false,
    cancelled: false,
    records,
    receipt: null,
    ...more,
  };
}

test.each([
  ['paid and handed over', sale(3, 0, [pay('sale', 59.97)]), 'completed', 'paid', 'delivered', 0],
  ['paid in two parts', sale(3, 0, [pay('sale', 20.1), pay('sale', 39.87)]), 'completed', 'paid', 'delivered', 0],
  ['half paid and waiting', sale(0, 0, [pay('sale', 30)]), 'active', 'partial', 'reserved', 29.97],
  ['nothing paid, one taken', sale(1, 0, []), 'active', 'unpaid', 'partial_delivery', 59.97],
  ['given away', sale(3, 0, [], { free: true }), 'completed', 'free', 'delivered', 0],
  [
    'one returned',
    sale(3, 1, [pay('sale', 59.97), pay('sale_refund', 19.99)]),
    'partial_reversed',
    'partial_refunded',
    'partial_returned',
    0,
  ],
  ['all returned', sale(3, 3, [pay('sale', 59.97), pay('sale_refund', 59.97)]), 'reversed', 'refunded', 'returned', 0],
  ['called off', sale(0, 0, [], { cancelled: true }), 'cancelled', 'unpaid', 'released', 0],
])('a sale %s', (_, row, status, payment_status, fulfillment_status, amount_due) => {
  expect(saleTotals(row)).toMatchObject({ status, payment_status, fulfillment_status, amount_due });
});
