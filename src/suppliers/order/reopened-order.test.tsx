import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { useState } from 'react';
import { Text } from 'react-native';
import { leaveSession } from '@/core/requests/session';
import * as activity from '@/device/app-activity';
import { PurchaseOrderDetailPage } from '@/suppliers/order/purchase-order-detail-page';
import { createBackend, openPage } from '@/testing/open-page';
import { signedIn } from '../../../dev-backend/testing';

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** The page, which can be left and opened again. */
function OrderPage() {
  const [isOpen, setIsOpen] = useState(true);
  return (
    <>
      <Text onPress={() => setIsOpen(!isOpen)}>{isOpen ? 'Leave' : 'Come back'}</Text>
      {isOpen ? <PurchaseOrderDetailPage /> : null}
    </>
  );
}

test('a tap on "Mark dispatched" does not mark as delivered what a colleague has just dispatched', async () => {
  const backend = createBackend();
  const { purchaseOrders } = backend.data;
  const id = purchaseOrders.find(({ status }) => status === 'preparing')?.id ?? 0;
  const page = await openPage(OrderPage, { as: 'supplier', backend, params: { poId: id } });
  await page.see('Mark dispatched');
  await page.press('Leave');
  // A colleague sends it off. On a slow line the reopened page shows for a while what it knew.
  purchaseOrders.update(id, { status: 'dispatched' });
  const answer = page.holdReplies(`/organizations/13/purchase-orders/${id}/`);
  await page.press('Come back');
  await page.see('Mark dispatched');
  await pause(1500);
  answer();
  await waitFor(() => expect(screen.queryByText('Mark delivered')).toBeTruthy(), { interval: 10 });
  // The finger was on its way to "Mark dispatched": half a second later it lands on what has taken its place.
  await pause(500);
  expect(screen.queryByTestId('first-moment')).toBeNull();
  await fireEvent.press(screen.getByRole('button', { name: 'Mark delivered' }));
  await pause(1500);
  expect(purchaseOrders.get(id)?.status).toBe('dispatched');
});

test('nobody orders at a price that took the place of the old one just before their finger came down', async () => {
  const backend = createBackend();
  const { catalogItems, purchaseOrderLines, purchaseOrders } = backend.data;
  const draft = purchaseOrders.find(({ status }) => status === 'draft');
  const [line] = purchaseOrderLines.where('order', draft?.id ?? 0);
  const page = await openPage(OrderPage, { as: 'owner', backend, params: { poId: draft?.id } });
  await page.see(/3400\.00 each/);
  await page.press('Leave');
  const variant_id = catalogItems.get(line?.catalogItem)?.variant;
  const offer = { variant_id, supplier_price: '5000.00', moq: 6, is_published: true };
  await signedIn(backend, 'supplier', 13).call('POST', '/organizations/13/catalog/', offer);
  const answer = page.holdReplies(`/organizations/11/purchase-orders/${draft?.id}/`);
  await page.press('Come back');
  await page.see(/3400\.00 each/);
  await pause(1500);
  answer();
  await waitFor(() => expect(screen.queryAllByText(/5000\.00 each/).length).toBeTruthy(), { interval: 10 });
  await pause(200);
  await fireEvent.press(screen.getByRole('button', { name: 'Submit order' }));
  await pause(1500);
  expect(draft?.status).toBe('draft');
});

test('the next carton of the same size is received, though the first one was still on its way when it was entered', async () => {
  const backend = createBackend();
  const { data } = backend;
  const order = data.purchaseOrders.find(({ status }) => status === 'delivered');
  const lines = data.purchaseOrderLines.where('order', order?.id ?? 0);
  const [line] = lines;
  const received = () =>
    data.purchaseReceipts.where('line', line?.id ?? 0).reduce((sum, { quantity }) => sum + quantity, 0);
  const before = received();
  const page = await openPage(OrderPage, { as: 'owner', backend, params: { poId: order?.id } });
  const box = `Receive qty of ${line?.title}`;
  await page.see('Receive remaining stock');
  for (const { title } of lines) {
    const name = `Receive qty of ${title}`;
    if (name !== box && screen.queryByLabelText(name)) await page.type(name, '0');
  }
  // The first carton of three: the call hangs, and its user goes to unpack the next one.
  const arrive = page.holdCall({ method: 'POST', path: '/**/receive/' });
  await page.type(box, '3');
  await page.press('Receive remaining stock');
  await waitFor(() => expect(page.asked().at(-1)).toMatch(/receive/));
  await page.press('Leave');
  await page.press('Come back');
  await page.see(/^No answer came for 3 yet/);
  // Three more are there.
  await page.type(box, '3');
  await pause(1100);
  await page.press('Receive remaining stock');
  await pause(300);
  arrive();
  await pause(3000);
  const question = screen.queryByText('Another one');
  if (question) await page.press('Another one');
  await pause(2000);
  expect(received() - before).toBe(6);
});

test('goods whose answer came while the phone was in a pocket are not received twice after the system has ended the app', async () => {
  const backend = createBackend();
  const { data } = backend;
  const order = data.purchaseOrders.find(({ status }) => status === 'delivered');
  const lines = data.purchaseOrderLines.where('order', order?.id ?? 0);
  const [line] = lines;
  const received = () =>
    data.purchaseReceipts.where('line', line?.id ?? 0).reduce((sum, { quantity }) => sum + quantity, 0);
  const before = received();
  const page = await openPage(PurchaseOrderDetailPage, { as: 'owner', backend, params: { poId: order?.id } });
  const box = `Receive qty of ${line?.title}`;
  const receiveThree = async () => {
    await page.see('Receive remaining stock');
    for (const { title } of lines) {
      const name = `Receive qty of ${title}`;
      if (screen.queryByLabelText(name)) await page.type(name, name === box ? '3' : '0');
    }
    await pause(1100);
    await page.press('Receive remaining stock');
  };
  const answer = page.holdReplies(`/purchase-orders/${order?.id}/receive/`);
  await receiveThree();
  await waitFor(() => expect(received() - before).toBe(3));
  // Nothing happens for a while, so the phone goes into a pocket. There the answer comes, and is read by nobody.
  const pocket = jest.spyOn(activity, 'currentActivity').mockReturnValue('background');
  answer();
  await page.see('Received');
  await pause(500);
  pocket.mockRestore();
  // The system has ended the app meanwhile: what only its memory held of that answer is gone.
  leaveSession();
  await page.restart();
  await receiveThree();
  await pause(2000);
  const question = screen.queryByText('The same one');
  if (question) await page.press('The same one');
  await pause(1500);
  expect(received() - before).toBe(3);
});
