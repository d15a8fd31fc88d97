import { ApiError } from '@/core/requests/api-error';
import type { PurchaseOrder, PurchaseOrderStatus } from '@/records/purchase-order';
import { quantityToReceive } from './order-lines';
import { stepsOf } from './order-steps';
import {
  buildReceiveReceipts,
  receiveConflictMessage,
  retireReceiveReceipts,
  unconfirmedQuantities,
} from './receive-keys';

const BUYER = 1;
const SUPPLIER = 2;
const LINE = { id: 70, title: 'Basin', quantity: 10, quantity_received: 0, retailer_variant: 5 };

const orderIn = (status: PurchaseOrderStatus, received = 0): PurchaseOrder => ({
  id: 7,
  reference: 'PO-0007',
  status,
  buyer: { id: BUYER, name: 'Shop' },
  supplier: { id: SUPPLIER, name: 'Depot' },
  store_name: 'Main',
  items: [{ ...LINE, quantity_received: received }],
});

// The main step first, then the others.
test.each<[PurchaseOrderStatus, buyer: string, supplier: string]>([
  ['draft', 'submitted | cancelled', '- |'],
  ['submitted', '- | cancelled', 'approved | cancelled'],
  ['approved', '- |', 'preparing | cancelled ship invoice'],
  ['preparing', '- |', 'dispatched | cancelled ship invoice'],
  ['dispatched', 'receive |', 'delivered | invoice'],
  ['delivered', 'receive | completed', '- | invoice'],
  ['completed', '- | rate', '- | invoice'],
  ['cancelled', '- |', '- |'],
])('the steps of buyer and supplier in status "%s"', (status, ...expected) => {
  const steps = [BUYER, SUPPLIER].map((orgId) => {
    const { main = '-', others } = stepsOf(orderIn(status), orgId);
    return `${main} | ${others.join(' ')}`.trim();
  });
  expect(steps).toEqual(expected);
  expect(stepsOf(orderIn(status), 3)).toEqual({ main: undefined, others: [] });
});

test('completing is the main step once all goods are received', () => {
  expect(stepsOf(orderIn('delivered', 10), BUYER)).toEqual({ main: 'completed', others: ['receive'] });
});

test('an organization that orders from itself acts as the buyer first', () => {
  const order = { ...orderIn('submitted'), supplier: { id: BUYER, name: 'Shop' } };
  expect(stepsOf(order, BUYER)).toEqual({ main: undefined, others: ['cancelled'] });
  expect(stepsOf({ ...order, status: 'approved' }, BUYER).others).toEqual(['cancelled', 'ship', 'invoice']);
});

test.each<[typed: string | undefined, units: number | undefined]>([
  [undefined, 4],
  ['', 4],
  ['3', 3],
  ['9', 4],
  ['0', undefined],
  ['-2', undefined],
  ['two', undefined],
])('with 4 units still to come, "%s" in the box receives %s', (typed, units) => {
  const quantity = quantityToReceive({ ...LINE, quantity_received: 6 }, typed);
  const receipts = buildReceiveReceipts(7, [{ item_id: LINE.id, quantity }]);
  expect(receipts[0]?.quantity).toBe(units);
  retireReceiveReceipts(7, receipts);
});

test('a line keeps its key until a receive succeeds, and accepts a retry of its quantity', () => {
  const receive = (quantity: number) => buildReceiveReceipts(7, [{ item_id: LINE.id, quantity }]);
  const first = receive(6);
  expect(first[0]?.idempotency_key).toMatch(/^po:7:item:70:k-[0-9a-z]+-[0-9a-z]{8}$/);

  // The order was loaded again, and shows that the 6 have arrived.
  const line = { ...LINE, quantity_received: 6 };
  const toReceive = (typed: string) => quantityToReceive(line, typed, unconfirmedQuantities(7, LINE.id));
  expect(toReceive('6')).toBe(6);
  expect(toReceive('5')).toBe(4);
  expect(receive(6)).toEqual(first);
  expect(receive(4)[0]?.idempotency_key).toBe(first[0]?.idempotency_key);

  retireReceiveReceipts(7, first);
  expect(toReceive('6')).toBe(4);
  expect(receive(4)[0]?.idempotency_key).not.toBe(first[0]?.idempotency_key);
});

test.each([
  [undefined, /^This receive key was already used/],
  ['IDEMPOTENCY_CONFLICT', /^This receive key was already used/],
  ['ARCHIVED', /^Restore it first\.$/],
])('a refusal with the code %s reads %s', (code, message) => {
  expect(receiveConflictMessage(new ApiError('Restore it first.', { status: 409, data: { code } }))).toMatch(message);
});
