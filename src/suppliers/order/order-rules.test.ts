import { ApiError, UnsentError } from '@/core/requests/api-error';
import type { PurchaseOrder, PurchaseOrderStatus, ReceiveReceipt } from '@/records/purchase-order';
import { figuresOf, quantityEntered, quantityToReceive } from './order-lines';
import { questionOnRest, rolesIn, stepsOf, waitsFor } from './order-steps';
import { buildReceiveReceipts, receiveOnce, retireReceiveReceipts, unansweredReceives } from './receive-keys';

const BUYER = 1;
const SUPPLIER = 2;

const orderIn = (status: PurchaseOrderStatus, received = 0): PurchaseOrder => ({
  id: 7,
  reference: 'PO-0007',
  status,
  buyer: { id: BUYER, name: 'Shop' },
  supplier: { id: SUPPLIER, name: 'Depot' },
  store_name: 'Main',
  items: [{ id: 70, title: 'Basin', quantity: 10, quantity_received: received, retailer_variant: 5 }],
});

// Each side: its next step first, then whatever else it may do.
test.each<[PurchaseOrderStatus, buyer: string, supplier: string]>([
  ['draft', 'submitted | cancelled', '- |'],
  ['submitted', '- | cancelled', 'approved | cancelled'],
  ['approved', '- |', 'preparing | cancelled ship invoice'],
  ['preparing', '- |', 'dispatched | cancelled ship invoice'],
  ['dispatched', 'receive |', 'delivered | invoice'],
  ['delivered', 'receive | completed', '- | invoice'],
  ['completed', '- | rate', '- | invoice'],
  ['cancelled', '- |', '- |'],
])('what both sides can do with an order that is %s', (status, ...expected) => {
  const told = (['buyer', 'supplier'] as const).map((role) => {
    const { main = '-', others } = stepsOf(orderIn(status), [role]);
    return `${main} | ${others.join(' ')}`.trim();
  });
  expect(told).toEqual(expected);
  expect(stepsOf(orderIn(status), [])).toEqual({ main: undefined, others: [] });
});

test('once all goods are in, completing comes next; whoever has no next step waits for the other side', () => {
  expect(stepsOf(orderIn('delivered', 10), ['buyer'])).toEqual({ main: 'completed', others: ['receive'] });
  expect(waitsFor(orderIn('approved'), ['buyer'])).toBe('Depot');
  expect(waitsFor(orderIn('delivered', 10), ['supplier'])).toBe('Shop');
  expect(waitsFor(orderIn('delivered', 10), ['buyer'])).toBeUndefined();
  expect(waitsFor(orderIn('cancelled'), ['buyer'])).toBeUndefined();
});

test.each<[PurchaseOrderStatus, total: number]>([
  ['delivered', 1000],
  ['completed', 400],
  ['cancelled', 400],
])('of an order that is %s, with 4 of 10 received, the buyer pays for %i', (status, total) => {
  const order = orderIn(status, 4);
  expect(figuresOf({ ...order, items: order.items.map((line) => ({ ...line, unit_price: '100.00' })) }).total).toBe(
    total,
  );
});

test('whoever receives all that is still to come reads each line of it', () => {
  const rest = Array.from({ length: 7 }, (_, at) => ({ ...orderIn('delivered').items[0], title: `Basin ${at}` }));
  expect(questionOnRest(rest as PurchaseOrder['items']).message).toMatch(/Basin 0: 10\n.*Basin 6: 10$/s);
});

test('whoever orders from themselves acts as the buyer first', () => {
  const order = { ...orderIn('submitted'), supplier: { id: BUYER, name: 'Shop' } };
  const roles = rolesIn(order, BUYER);
  expect(stepsOf(order, roles)).toEqual({ main: undefined, others: ['cancelled'] });
  expect(stepsOf({ ...order, status: 'approved' }, roles).others).toEqual(['cancelled', 'ship', 'invoice']);
});

test.each<[typed: string | undefined, entered: number, goes: number]>([
  [undefined, 4, 4],
  ['', 4, 4],
  ['3', 3, 3],
  ['9', 9, 4],
  ['0', 0, 0],
  ['-2', 0, 0],
  ['two', 0, 0],
])('of 10 with 6 received, "%s" means %i, and %i are received', (typed, entered, goes) => {
  const line = { quantity: 10, quantity_received: 6 };
  expect(quantityEntered(line, typed)).toBe(entered);
  expect(quantityToReceive(line, typed)).toBe(goes);
});

describe('the key of a line', () => {
  const LINE = 70;
  let order = 100;
  beforeEach(() => {
    order += 1;
  });

  const open = () => unansweredReceives(order, [LINE]);
  async function receive(quantity: number, failure?: Error): Promise<ReceiveReceipt | undefined> {
    let sent: ReceiveReceipt[] = [];
    const again = await open();
    const arrivals = [
      { item_id: LINE, quantity },
      { item_id: 71, quantity: 0 },
    ];
    const send = async (receipts: ReceiveReceipt[]) => {
      sent = receipts;
      if (failure) throw failure;
    };
    const goods = arrivals.map((one) => ({ ...one, ...again.find(({ item_id }) => item_id === one.item_id) }));
    await receiveOnce(order, goods, send).catch(() => undefined);
    expect(sent).toHaveLength(1);
    return sent[0];
  }
  const lost = () => new ApiError('No answer');
  const refused = (status = 400, code?: string) =>
    new ApiError('Only 4 are still to come.', { status, data: { code } });

  test.each([
    ['a refusal', refused()],
    ['a conflict', refused(409, 'IDEMPOTENCY_CONFLICT')],
    ['no line', new UnsentError()],
    ['no right', refused(403)],
  ])('outlives no answer and then %s, and only a success ends it', async (_, failure) => {
    const first = await receive(6, lost());
    const second = await receive(6, failure);
    const third = await receive(6);
    const next = await receive(6);
    expect(first?.idempotency_key).toMatch(new RegExp(`^po:${order}:item:${LINE}:k-[0-9a-z]+-[0-9a-z]{8}$`));
    expect([second, third].map((receipt) => receipt?.idempotency_key)).toEqual(Array(2).fill(first?.idempotency_key));
    expect(next?.idempotency_key).not.toBe(first?.idempotency_key);
  });

  test('is not kept for what never went out', async () => {
    await receive(5, new UnsentError());
    expect(await open()).toEqual([]);
  });

  test('that another page has made since is not ended by an old answer', async () => {
    const old = await buildReceiveReceipts(order, [{ item_id: LINE, quantity: 6 }]);
    await receive(6);
    const next = await receive(4, lost());
    await retireReceiveReceipts(order, old);
    expect((await receive(4))?.idempotency_key).toBe(next?.idempotency_key);
  });
});
