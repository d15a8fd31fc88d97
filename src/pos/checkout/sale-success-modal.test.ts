import { readSale } from '@/sales/read-sale';
import { statusCopy } from './sale-success-modal';

test.each([
  ['partial', 'delivered', 'active', /^Partial payment recorded/],
  ['paid', 'reserved', 'active', /^Sale created. Remaining items are reserved/],
  ['paid', 'delivered', 'active', /^Sale completed/],
  ['free', 'reserved', 'completed', /^Sale completed/],
  ['free', 'delivered', 'active', /^Sale recorded/],
] as const)('%s, %s, %s', (payment_status, fulfillment_status, status, copy) => {
  expect(statusCopy(readSale({ payment_status, fulfillment_status, status }))).toMatch(copy);
});
