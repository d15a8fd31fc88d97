import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { type ReactNode, useState } from 'react';
import { Text } from 'react-native';
import { sumOf } from '@/core/formats/lists';
import { leaveSession } from '@/core/requests/session';
import { READING_MS } from '@/core/use-hold-true';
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

/** A delivered order, of whose first line something is still to come. */
async function openReceiving(Page: () => ReactNode) {
  const backend = createBackend();
  const { purchaseOrders, purchaseOrderLines, purchaseReceipts } = backend.data;
  const order = purchaseOrders.find(({ status }) => status === 'delivered');
  const lines = purchaseOrderLines.where('order', order?.id ?? 0);
  const booked = () => sumOf(purchaseReceipts.where('line', lines[0]?.id ?? 0), ({ quantity }) => quantity);
  const before = booked();
  const page = await openPage(Page, { as: 'owner', backend, params: { poId: order?.id } });
  return {
    ...page,
    orderId: order?.id,
    received: () => booked() - before,
    receiveThree: async () => {
      await page.see('Receive remaining stock');
      for (const line of lines) {
        const name = `Receive qty of ${line.title}`;
        if (screen.queryByLabelText(name)) await page.type(name, line === lines[0] ? '3' : '0');
      }
      await pause(READING_MS);
      await page.press('Receive remaining stock');
    },
  };
}

test('the next carton of the same size is received, though the first one was still on its way when it was entered', async () => {
  const { asked, press, see, holdCall, received, receiveThree } = await openReceiving(OrderPage);
  const arrive = holdCall({ method: 'POST', path: '/**/receive/' });
  await receiveThree();
  await waitFor(() => expect(asked().at(-1)).toMatch(/receive/));
  await press('Leave');
  await press('Come back');
  await see(/^No answer came for 3 yet/);
  await receiveThree();
  arrive();
  await press('Another one');
  await waitFor(() => expect(received()).toBe(6));
});

test('goods whose answer nobody has read are not received twice after the system has ended the app', async () => {
  const page = await openReceiving(PurchaseOrderDetailPage);
  const { press, see, received, receiveThree } = page;
  await receiveThree();
  await see('Received');
  // What only its memory held of that answer is gone.
  leaveSession();
  await page.restart();
  await receiveThree();
  await press('The same one');
  await see(/^Booked once: 3/);
  expect(received()).toBe(3);
});
