import { type QueryClient, useQueryClient } from '@tanstack/react-query';
import { screen, waitFor } from '@testing-library/react-native';
import { changeStorage } from '@/core/storage/storage';
import { READING_MS } from '@/core/use-hold-true';
import { createBackend, openPage } from '@/testing/open-page';
import { withDoors } from '@/testing/with-doors';
import { signedIn } from '../../../dev-backend/testing';
import { supplierKeys } from '../queries';
import { PurchaseOrderDetailPage } from './purchase-order-detail-page';
import { retireReceiveIdempotencyKey } from './receive-keys';

const ORG = 11;

let cache: QueryClient;

const OrderPage = withDoors(() => {
  cache = useQueryClient();
  return <PurchaseOrderDetailPage />;
});

/** An order of which 6 of 24 basins are still to come. */
async function open() {
  const backend = createBackend();
  const { data } = backend;
  const order = data.purchaseOrders.find(({ status }) => status === 'delivered');
  const [line] = data.purchaseOrderLines.where('order', order?.id ?? 0);
  if (!order || !line) throw new Error('There is no such order');
  const path = `/organizations/${ORG}/purchase-orders/${order.id}/`;
  const page = await openPage(OrderPage, { as: 'owner', backend, params: { poId: order.id } });
  // The other lines stay out of this.
  for (const { id, title } of data.purchaseOrderLines.where('order', order.id)) {
    if (id !== line.id && data.purchaseReceipts.where('line', id).length)
      await page.type(`Receive qty of ${title}`, '0');
  }
  return {
    ...page,
    path,
    orderId: order.id,
    lineId: line.id,
    box: `Receive qty of ${line.title}`,
    received: () => data.purchaseReceipts.where('line', line.id).reduce((sum, { quantity }) => sum + quantity, 0),
    /** Goods that somebody else receives meanwhile. */
    receiveElsewhere: (quantity: number) =>
      data.purchaseReceipts.insert({ line: line.id, quantity, key: 'other', batch: 0, created_at: '' }),
    receives: () => backend.calls.filter((call) => call.path === `${path}receive/`),
  };
}

const passReadingMoment = () => new Promise((resolve) => setTimeout(resolve, READING_MS + 100));

test('what got no answer stands on the reopened page, and is booked once, without what had not come', async () => {
  const page = await open();
  const { purchaseReceipts } = page.backend.data;
  const booked = purchaseReceipts.all().length;
  page.backend.setFaults([{ method: 'POST', path: `${page.path}receive/`, times: 1, drop: 'reply' }]);
  await page.type(page.box, '4');
  await page.press('Receive remaining stock');
  await page.see(/^No answer came, /);
  await page.see(/Remaining 2/);
  expect(page.received()).toBe(22);

  await page.restart();
  await page.see(/^Sent and not confirmed yet/);
  // Just before the press, the answer comes after all.
  await retireReceiveIdempotencyKey(page.orderId, page.lineId);
  await page.press('Send again');
  await page.press('No, send again');
  await page.see(/^Booked once: 4\. /);
  expect(page.received()).toBe(22);
  expect(purchaseReceipts.all()).toHaveLength(booked + 1);

  await passReadingMoment();
  await page.press('Receive remaining stock');
  await page.see('All boxes hold 0. Enter what has arrived.');
  expect(purchaseReceipts.all()).toHaveLength(booked + 1);
  expect(page.backend.findMistakes()).toEqual([]);
});

test('the same where all of that line is in by now: what had not come is not received by the next press', async () => {
  const page = await open();
  const { purchaseReceipts } = page.backend.data;
  page.backend.setFaults([{ method: 'POST', path: `${page.path}receive/`, times: 1, drop: 'reply' }]);
  await page.type(page.box, '6');
  await page.press('Receive remaining stock');
  await page.see(/^No answer came, /);
  const booked = purchaseReceipts.all().length;

  await page.restart();
  await page.press('Send again');
  await page.press('No, send again');
  await page.see(/^Booked once: 6\. /);
  await passReadingMoment();
  await page.press('Receive remaining stock');
  await page.see('All boxes hold 0. Enter what has arrived.');
  expect(purchaseReceipts.all()).toHaveLength(booked);
});

test('whoever receives goods of which the backend records the expense reads so, and enters none', async () => {
  const page = await open();
  Object.assign(page.backend.data.organizations.get(ORG)?.settings ?? {}, { auto_record_inventory_expenses: true });
  await page.restart();
  await page.press('Receive remaining stock');
  await page.press('Receive all');
  await page.see('Stock updated from this purchase order. What it cost is recorded as an expense.');
});

test('the same after a lost answer, where nothing is missing that would be received again', async () => {
  const page = await open();
  const { expenses, organizations } = page.backend.data;
  Object.assign(organizations.get(ORG)?.settings ?? {}, { auto_record_inventory_expenses: true });
  const before = expenses.all().length;
  page.backend.setFaults([{ method: 'POST', path: `${page.path}receive/`, times: 1, drop: 'reply' }]);
  await page.type(page.box, '4');
  await page.press('Receive remaining stock');
  await page.see(/^Sent and not confirmed yet/);
  expect(expenses.all()).toHaveLength(before + 1);
  await passReadingMoment();
  await page.press('Send again');
  await page.press('Yes, enter the rest');
  await page.see(/The rest is booked\. What it cost is recorded as an expense\.$/);
});

test('an expense is not told as recorded where the owner has switched that off while the order was open', async () => {
  const page = await open();
  const { settings } = page.backend.data.organizations.get(ORG) ?? {};
  Object.assign(settings ?? {}, { auto_record_inventory_expenses: true });
  await page.restart();
  await page.see('Line items');
  await waitFor(() => expect(page.asked()).toContain(`GET /organizations/${ORG}/settings/`));
  await passReadingMoment();
  Object.assign(settings ?? {}, { auto_record_inventory_expenses: false });
  const before = page.backend.data.expenses.all().length;
  await page.press('Receive remaining stock');
  await page.press('Receive all');
  const [told] = await page.see(/^Stock updated from this purchase order\./);
  expect(page.backend.data.expenses.all()).toHaveLength(before);
  expect(told).not.toHaveTextContent(/recorded as an expense/);
});

test('the next carton is not typed into the box of one that is still being booked', async () => {
  const page = await open();
  await page.type(page.box, '4');
  const book = page.holdReplies(`${page.path}receive/`);
  await page.press('Receive remaining stock');
  await waitFor(() => expect(page.receives()).toHaveLength(1));
  await page.type(page.box, '1');
  expect(screen.getByLabelText(page.box).props.value).toBe('4');
  book();
  await page.see('Received');
  await page.see(/Remaining 2/);
  await page.type(page.box, '1');
  await waitFor(() => expect(screen.getByLabelText(page.box).props.value).toBe('1'));
});

test('a second receive waits until the page shows what the first one left', async () => {
  const page = await open();
  await page.type(page.box, '2');
  const book = page.holdReplies(`${page.path}receive/`);
  await page.doubleTap('Receive remaining stock');
  await waitFor(() => expect(page.receives()).toHaveLength(1));
  const release = page.holdReplies(page.path);
  book();
  await page.see('Received');
  await passReadingMoment();
  await page.press('Receive remaining stock');
  expect(page.receives()).toHaveLength(1);
  release();
  await page.see(/Remaining 4/);
  expect(page.received()).toBe(20);
});

test.each([
  ['completed', ['Mark completed', 'Complete'], 'Completed', 'completed'],
  ['received again', ['Send again'], /^Booked once: 4\. /, 'delivered'],
])('goods that are still on their way come in once, though the order is %s meanwhile', async (...given) => {
  const [, buttons, answer, status] = given;
  const page = await open();
  const arrive = page.holdCall({ method: 'POST', path: `${page.path}receive/` });
  await page.type(page.box, '4');
  await page.press('Receive remaining stock');
  await waitFor(() => expect(page.asked().at(-1)).toMatch(/receive/));
  await page.press('Leave');
  await page.press('Come back');
  await page.see(/^Sent and not confirmed yet/);
  await passReadingMoment();
  for (const button of buttons) await page.press(button);
  await new Promise((resolve) => setTimeout(resolve, 300));
  arrive();
  await page.see(answer);
  expect(page.received()).toBe(22);
  expect(page.backend.data.purchaseOrders.get(page.orderId)?.status).toBe(status);
});

test('whoever was slower than another phone sees what is left for them', async () => {
  const page = await open();
  page.receiveElsewhere(5);
  await page.type(page.box, '3');
  await page.press('Receive remaining stock');
  await page.see(/^Received meanwhile: .*: 5 /);
  await page.press('Cancel');
  await page.see(/Remaining 1/);
  expect(page.receives()).toEqual([]);
  await page.see('Only 1 still to come.');
  await passReadingMoment();
  await page.press('Receive remaining stock');
  await page.press('Receive mine too');
  await page.see(/^Of these, only so many can be received: .*: 1 What else/);
  await page.press('Receive those');
  await waitFor(() => expect(page.received()).toBe(24));
});

test('what was typed before a colleague received the same is not booked on top, though the page shows theirs', async () => {
  const page = await open();
  await page.type(page.box, '3');
  page.receiveElsewhere(3);
  void cache.invalidateQueries({ queryKey: supplierKeys.orders(ORG) });
  await page.see(/Remaining 3/);
  await page.press('Receive remaining stock');
  await page.see(/^Received meanwhile: .*: 3 /);
  expect(page.received()).toBe(21);
  await page.press('Receive mine too');
  await waitFor(() => expect(page.received()).toBe(24));
});

test.each([
  ['submitted', 'Cancel', 'Keep it', 'Cancel order', 'cancelled'],
  ['delivered', 'Mark completed', 'Cancel', 'Complete', 'completed'],
])('one tap ends no order that is %s, with goods still to come', async (status, button, no, yes, end) => {
  const backend = createBackend();
  const order = backend.data.purchaseOrders.find((one) => one.status === status);
  const page = await openPage(PurchaseOrderDetailPage, { as: 'owner', backend, params: { poId: order?.id } });
  await page.press(button);
  await page.press(no);
  expect(order?.status).toBe(status);
  await page.press(button);
  await page.press(yes);
  await waitFor(() => expect(order?.status).toBe(end));
});

test('nobody cancels an order that has moved on since they looked at it', async () => {
  const backend = createBackend();
  const { purchaseOrders } = backend.data;
  const id = purchaseOrders.find(({ status }) => status === 'submitted')?.id ?? 0;
  const page = await openPage(PurchaseOrderDetailPage, { as: 'supplier', backend, params: { poId: id } });
  await page.press('Cancel');
  purchaseOrders.update(id, { status: 'preparing' });
  await page.press('Cancel order');
  await page.see('This order is being prepared by now.');
  expect(purchaseOrders.get(id)?.status).toBe('preparing');
  await page.see('Mark dispatched');
});

test('a draft costs what its supplier asks by now, and nobody submits it before they have seen that', async () => {
  const backend = createBackend();
  const { catalogItems, purchaseOrderLines, purchaseOrders } = backend.data;
  const draft = purchaseOrders.find(({ status }) => status === 'draft');
  const [line] = purchaseOrderLines.where('order', draft?.id ?? 0);
  const page = await openPage(PurchaseOrderDetailPage, { as: 'owner', backend, params: { poId: draft?.id } });
  await page.see(/3400\.00 each/);
  const variant_id = catalogItems.get(line?.catalogItem)?.variant;
  const offer = { variant_id, supplier_price: '5000.00', moq: 6, is_published: true };
  await signedIn(backend, 'supplier', 13).call('POST', '/organizations/13/catalog/', offer);
  await page.press('Submit order');
  await page.see(/^This costs ₦\S+ now, no longer ₦\S+\. Press again to order it at that price\.$/);
  await page.see(/5000\.00 each/);
  expect(draft?.status).toBe('draft');
  await passReadingMoment();
  await page.press('Submit order');
  await waitFor(() => expect(draft?.status).toBe('submitted'));

  // What was agreed on stays.
  await signedIn(backend, 'supplier', 13).call('POST', '/organizations/13/catalog/', { ...offer, supplier_price: '9' });
  expect(line?.unit_price).toBe('5000.00');
});

test.each(['was on its way', 'got no answer', 'had been sent by a colleague'])(
  'whoever orders while the supplier raises a price is told what it costs: the order %s',
  async (how) => {
    const backend = createBackend();
    const { catalogItems, purchaseOrderLines, purchaseOrders } = backend.data;
    const draft = purchaseOrders.find(({ status }) => status === 'draft');
    const [line] = purchaseOrderLines.where('order', draft?.id ?? 0);
    const page = await openPage(PurchaseOrderDetailPage, { as: 'owner', backend, params: { poId: draft?.id } });
    await page.see('Submit order');
    const variant_id = catalogItems.get(line?.catalogItem)?.variant;
    const offer = { variant_id, supplier_price: '5000.00', moq: 6, is_published: true };
    const raise = () => signedIn(backend, 'supplier', 13).call('POST', '/organizations/13/catalog/', offer);
    const path = `/organizations/${ORG}/purchase-orders/${draft?.id}/status/`;
    if (how === 'had been sent by a colleague') {
      await raise();
      await signedIn(backend, 'partner', ORG).call('POST', path, { status: 'submitted' });
      await page.press('Submit order');
    } else {
      const arrive = page.holdCall({ method: 'POST', path, drop: how === 'got no answer' ? 'reply' : undefined });
      await page.press('Submit order');
      await waitFor(() => expect(page.asked().at(-1)).toMatch(/status/));
      await raise();
      arrive();
    }
    await page.see(/^PO-\S+ costs ₦384,600, no longer ₦336,600\. If that is too much, cancel it/);
    expect(draft?.status).toBe('submitted');
  },
);

test.each([
  ['is one of two of that name', 'owner'],
  ['is none of the user’s', 'manager'],
] as const)('goods are imported into no other store than the one that ordered them: it %s', async (_, person) => {
  const backend = createBackend();
  const { data } = backend;
  const annex = data.stores.find(({ name }) => name === 'Annex')?.id;
  const order = data.purchaseOrders.find(({ status, store }) => status === 'preparing' && store === annex);
  data.purchaseOrders.update(order?.id ?? 0, { status: 'dispatched' });
  if (person === 'owner') data.stores.update(101, { name: 'Annex' });
  else for (const { id, store } of data.storeMembers.all()) if (store === annex) data.storeMembers.remove(id);
  const page = await openPage(PurchaseOrderDetailPage, { as: person, backend, params: { poId: order?.id } });
  await page.see('Somebody who works in Annex can import these.');
  expect(screen.queryByText('Import items')).toBeNull();
  if (person === 'owner') return;
  // Nor is anything else of it up to them.
  await page.see('There is nothing for you to do now.');
  expect(screen.queryByText('Receive remaining stock')).toBeNull();
});

test('what another store has ordered is imported there', async () => {
  const backend = createBackend();
  const { data } = backend;
  const annex = data.stores.find(({ name }) => name === 'Annex');
  const order = data.purchaseOrders.find(({ status, store }) => status === 'preparing' && store === annex?.id);
  data.purchaseOrders.update(order?.id ?? 0, { status: 'dispatched' });
  const page = await openPage(PurchaseOrderDetailPage, { as: 'owner', backend, params: { poId: order?.id } });
  await page.press('Import items');
  await page.see(/switch to this store Annex/);
  await page.press('Switch');
  await waitFor(() => expect(page.path()).toBe('/org/manager/suppliers/catalog-browse'));
  expect(data.users.find(({ email }) => email === 'owner@acme.example')?.store).toBe(annex?.id);
});

test('whoever works in a store that a colleague has renamed since can still receive its goods', async () => {
  const page = await open();
  const { purchaseOrders, stores } = page.backend.data;
  await page.type(page.box, '');
  await page.see('Left empty, all 6 are received.');
  await page.press('Leave');
  stores.update(purchaseOrders.get(page.orderId)?.store ?? 0, { name: 'Main Ikeja' });
  await page.press('Come back');
  await page.see('Store: Main Ikeja');
  await page.see('Receive remaining stock');
});

test('once some goods have come, another press receives nothing that is still to come', async () => {
  const page = await open();
  await page.type(page.box, '2.5');
  await page.press('Receive remaining stock');
  await page.see('Receive failed');
  expect(page.receives()).toEqual([]);
  await passReadingMoment();
  await page.type(page.box, '4');
  await page.press('Receive remaining stock');
  await page.see(/Remaining 2/);
  await passReadingMoment();
  await page.press('Receive remaining stock');
  await page.see('All boxes hold 0. Enter what has arrived.');
  expect(page.receives()).toHaveLength(1);
});

test('whoever has the goods before their supplier has sent them off reads how to receive them', async () => {
  const backend = createBackend();
  const order = backend.data.purchaseOrders.find(({ status }) => status === 'approved');
  const early = /^If the goods are here already, ask Balogun Wholesale to mark them as dispatched/;
  const page = await openPage(OrderPage, { as: 'owner', backend, params: { poId: order?.id } });
  await page.see(early);
  backend.data.purchaseOrders.update(order?.id ?? 0, { status: 'dispatched' });
  await page.renew();
  await page.see('Receive remaining stock');
  expect(screen.queryByText(early)).toBeNull();
});

test('an order that a colleague has sent off meanwhile is not sent off again', async () => {
  const backend = createBackend();
  const { purchaseOrders, shipments } = backend.data;
  const order = purchaseOrders.find(({ status }) => status === 'approved');
  const page = await openPage(OrderPage, { as: 'supplier', backend, params: { poId: order?.id } });
  await page.see('Create shipment');
  purchaseOrders.update(order?.id ?? 0, { status: 'dispatched' });
  const before = shipments.all().length;
  await page.press('Create shipment');
  await page.see('This order is dispatched by now.');
  expect(shipments.all()).toHaveLength(before);
});

test('an invoice that got no answer is not issued again without a question', async () => {
  const backend = createBackend();
  const order = backend.data.purchaseOrders.find(({ status }) => status === 'approved');
  const { press, see, asked } = await openPage(OrderPage, { as: 'supplier', backend, params: { poId: order?.id } });
  backend.setFaults([{ method: 'POST', path: '/**/invoices/', drop: 'reply', times: 1 }]);
  await press('Issue invoice');
  await see(/^No answer came/);
  await passReadingMoment();
  await press('Issue invoice');
  await press('Cancel');
  expect(asked().filter((call) => /^POST .*invoices/.test(call))).toHaveLength(1);
});

test('an invoice that was lowered since is not shown as what is owed now', async () => {
  const backend = createBackend();
  const order = backend.data.purchaseOrders.find(({ status }) => status === 'delivered');
  const page = await openPage(OrderPage, { as: 'supplier', backend, params: { poId: order?.id } });
  await page.press('Issue invoice');
  await page.see(/^INV-.* · open · /);
  const [invoice] = backend.data.invoices.where('order', order?.id ?? 0);
  const issued = invoice?.amount;
  const path = `/organizations/${ORG}/purchase-orders/${order?.id}/status/`;
  await signedIn(backend, 'owner').call('POST', path, { status: 'completed' });
  expect(invoice?.amount).not.toBe(issued);
  await page.renew();
  await page.see('Completed');
  await page.see('As it was made. It may have changed since.');
});

test('whoever has received goods reads so at once, however long the rules for expenses take', async () => {
  const page = await open();
  await passReadingMoment();
  const until = new Promise<void>(() => undefined);
  page.backend.setFaults([{ method: 'GET', path: `/organizations/${ORG}/settings/`, until }]);
  await page.press('Receive remaining stock');
  // One box was left as it stood.
  await page.press('Receive all');
  await waitFor(() => expect(page.received()).toBe(24));
  await page.see(/^Stock updated from this purchase order\./);
});

test('an order of which a receipt got no answer before the app was updated can still be opened and received', async () => {
  const page = await open();
  page.backend.setFaults([{ method: 'POST', path: `${page.path}receive/`, times: 1, drop: 'reply' }]);
  await page.type(page.box, '4');
  await page.press('Receive remaining stock');
  await page.see(/^Sent and not confirmed yet/);
  // Receipts were noted with their quantities alone.
  await changeStorage<Record<string, object>>('app.requests.open-bookings.v1', (tries) =>
    Object.fromEntries(Object.entries(tries ?? {}).map(([name, held]) => [name, { ...held, before: [4] }])),
  );
  await page.restart();
  await page.see(/^Sent and not confirmed yet/);
  await passReadingMoment();
  await page.press('Send again');
  await page.press('No, send again');
  await page.see(/^Booked once: 4\. /);
  expect(page.received()).toBe(22);
});

test('whoever has read of a new price and orders at that is not told of it again, though an earlier try got no answer', async () => {
  const backend = createBackend();
  const { catalogItems, purchaseOrderLines, purchaseOrders } = backend.data;
  const draft = purchaseOrders.find(({ status }) => status === 'draft');
  const [line] = purchaseOrderLines.where('order', draft?.id ?? 0);
  const page = await openPage(PurchaseOrderDetailPage, { as: 'owner', backend, params: { poId: draft?.id } });
  await page.see('Submit order');
  const path = `/organizations/${ORG}/purchase-orders/${draft?.id}/`;
  const reads = () => page.asked().filter((call) => call === `GET ${path}`).length;
  const arrive = page.holdCall({ method: 'POST', path: `${path}status/`, drop: 'request' });
  await page.press('Submit order');
  await waitFor(() => expect(page.asked().at(-1)).toMatch(/status/));
  const before = reads();
  // What is read for that try comes late.
  let answer = () => {};
  const until = new Promise<void>((resolve) => {
    answer = resolve;
  });
  backend.setFaults([
    { method: 'GET', path, times: 1 },
    { method: 'GET', path, times: 1, until },
  ]);
  arrive();
  await page.see(/^No answer came/);
  await waitFor(() => expect(reads()).toBe(before + 2));
  const variant_id = catalogItems.get(line?.catalogItem)?.variant;
  const offer = { variant_id, supplier_price: '5000.00', moq: 6, is_published: true };
  await signedIn(backend, 'supplier', 13).call('POST', '/organizations/13/catalog/', offer);
  await passReadingMoment();
  await page.press('Submit order');
  await page.see(/^This costs ₦384,600 now/);
  await passReadingMoment();
  await page.press('Submit order');
  await waitFor(() => expect(draft?.status).toBe('submitted'));
  answer();
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(screen.queryByText(/If that is too much, cancel it/)).toBeNull();
});
