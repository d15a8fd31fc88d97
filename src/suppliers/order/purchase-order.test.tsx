import { screen, waitFor } from '@testing-library/react-native';
import { sumOf } from '@/core/formats/lists';
import type { PurchaseOrderStatus } from '@/records/purchase-order';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { withDoors } from '@/testing/with-doors';
import { PurchaseOrderDetailPage } from './purchase-order-detail-page';

const OrderPage = withDoors(PurchaseOrderDetailPage);

const RECEIVE = 'Receive remaining stock';

type Person = 'owner' | 'manager' | 'supplier';

async function openOrder(status: PurchaseOrderStatus, as: Person, backend = createBackend()) {
  const order = backend.data.purchaseOrders.find((one) => one.status === status);
  if (!order) throw new Error(`No order is ${status}.`);
  const page = await openPage(OrderPage, { as, backend, params: { poId: order.id } });
  await page.see('Line items');
  return { ...page, order };
}

/** An order of which 6 of 24 basins are still to come, and the page of its buyer. */
async function openDelivery() {
  const page = await openOrder('delivered', 'owner');
  const { purchaseOrderLines, purchaseReceipts } = page.backend.data;
  const [basins, ...others] = purchaseOrderLines.where('order', page.order.id);
  if (!basins) throw new Error('The order has no lines.');
  for (const { title } of others) {
    if (screen.queryByLabelText(`Receive qty of ${title}`)) await page.type(`Receive qty of ${title}`, '0');
  }
  return {
    ...page,
    box: `Receive qty of ${basins.title}`,
    received: () => sumOf(purchaseReceipts.where('line', basins.id), ({ quantity }) => quantity),
    calls: () => page.asked().filter((call) => call.endsWith('/receive/')),
  };
}

test('goods are received in two deliveries, and lines with 0 stay out', async () => {
  const page = await openDelivery();
  await page.type(page.box, '4');
  await page.doubleTap(RECEIVE);
  await page.see('Stock updated from this purchase order.');
  await page.see(/Received 22 · Remaining 2/);
  expect(page.calls()).toHaveLength(1);
  await page.press(RECEIVE);
  await page.see(/Received 24/);
  expect(page.received()).toBe(24);
  await page.press(RECEIVE);
  await page.see(/^Import catalog items first/);
  expect(page.backend.findMistakes()).toEqual([]);
});

test('untouched boxes still hold the remaining quantity after the first delivery', async () => {
  const page = await openOrder('delivered', 'owner');
  const boxes = () => screen.queryAllByLabelText(/^Receive qty of/);
  const [first] = boxes();
  const label = first?.props.accessibilityLabel ?? first?.props['aria-label'];
  await page.type(label, '1');
  await page.press(RECEIVE);
  await page.see('Stock updated from this purchase order.');
  for (const box of boxes()) expect(Number(box.props.value)).toBeGreaterThan(0);
});

test('a delivery whose answers got lost is received once by the next press', async () => {
  const page = await openDelivery();
  page.backend.setFaults([{ method: 'POST', path: '/**/receive/', drop: 'reply', times: 2 }]);
  await page.type(page.box, '4');
  await page.press(RECEIVE);
  await page.see(/^No answer came.*Press again: it counts only once\.$/);
  await page.see(/Received 22 · Remaining 2/);
  await page.press(RECEIVE);
  await page.see('Stock updated from this purchase order.');
  expect(page.received()).toBe(22);
});

test('a reopened order asks for the quantity that got no answer before it receives anything else', async () => {
  const page = await openDelivery();
  page.backend.setFaults([{ method: 'POST', path: '/**/receive/', drop: 'reply', times: 2 }]);
  await page.type(page.box, '4');
  await page.press(RECEIVE);
  await page.see(/^No answer came/);
  await page.press('Leave');
  await page.press('Come back');
  await page.see(/Received 22 · Remaining 2/);
  await page.press(RECEIVE);
  await page.see(/^This receive key was already used with a different quantity\./);
  await page.type(page.box, '4');
  await page.press(RECEIVE);
  await page.see('Stock updated from this purchase order.');
  await page.see(/Received 22 · Remaining 2/);
  expect(page.received()).toBe(22);
});

test('"Import items" chooses the goods that the store lacks, and they can be received then', async () => {
  const backend = createBackend();
  const order = backend.data.purchaseOrders.find(({ status }) => status === 'delivered');
  const { press, see } = await openApp(`/org/manager/suppliers/orders/${order?.id}`, { as: 'owner', backend });
  await press('Import items');
  await press('Import (2)');
  await see('Products were added to your store.');
  await press('Back');
  await screen.findByLabelText('Receive qty of Melamine plate White');
  expect(screen.queryByText('Import items')).toBeNull();
});

test('a refused delivery shows the reason, and loads the order again', async () => {
  const page = await openDelivery();
  page.backend.data.purchaseOrders.update(page.order.id, { status: 'completed' });
  await page.press(RECEIVE);
  await page.see('This order is completed, so nothing can be received.');
  await page.see('Rate supplier');
  expect(page.received()).toBe(18);
});

test.each<[PurchaseOrderStatus, Person, button: string, next: string]>([
  ['draft', 'owner', 'Submit order', 'Submitted'],
  ['submitted', 'owner', 'Cancel', 'Cancelled'],
  ['submitted', 'supplier', 'Approve', 'Start preparing'],
  ['approved', 'supplier', 'Create shipment', 'TRK-'],
  ['delivered', 'owner', 'Mark completed', 'Rate supplier'],
])('an order in status "%s": the %s presses "%s", with one call', async (status, person, button, next) => {
  const page = await openOrder(status, person);
  const before = page.asked().length;
  await page.press(button);
  await page.see(new RegExp(next));
  expect(page.asked()[before]).toMatch(/^POST /);
  await waitFor(() => expect(page.order.status).not.toBe(status));
});

test('the buyer can receive an order for a store that was renamed', async () => {
  const backend = createBackend();
  const order = backend.data.purchaseOrders.find(({ status }) => status === 'delivered');
  backend.data.stores.update(order?.store ?? 0, { name: 'Renamed' });
  const { see } = await openOrder('delivered', 'manager', backend);
  await see(RECEIVE);
});

test('an invoice is issued once, and stays on the page', async () => {
  const page = await openOrder('approved', 'supplier');
  await page.doubleTap('Issue invoice');
  await page.see(/^INV-.* · open · /);
  expect(page.asked().filter((call) => call.endsWith('/invoices/'))).toHaveLength(1);
});
