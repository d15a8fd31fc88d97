import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { sumOf } from '@/core/formats/lists';
import * as cachedUser from '@/core/session/cached-user';
import { READING_MS } from '@/core/use-hold-true';
import * as activity from '@/device/app-activity';
import { PurchaseOrderDetailPage } from '@/suppliers/order/purchase-order-detail-page';
import { createBackend, openPage } from '@/testing/open-page';
import { withDoors } from '@/testing/with-doors';
import { signedIn } from '../../../dev-backend/testing';

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

const OrderPage = withDoors(PurchaseOrderDetailPage);

/** While the page is closed, a colleague changes the order. On a slow line it shows for a while what it knew. */
async function changeMeanwhile(
  { see, press, holdReplies }: Awaited<ReturnType<typeof openPage>>,
  path: string,
  was: string | RegExp,
  now: string | RegExp,
  change: () => unknown,
) {
  await see(was);
  await press('Leave');
  await change();
  const answer = holdReplies(path);
  await press('Come back');
  await see(was);
  await pause(1500);
  answer();
  await waitFor(() => expect(screen.queryAllByText(now).length).toBeTruthy(), { interval: 10 });
}

test('a tap on "Mark dispatched" does not mark as delivered what a colleague has just dispatched', async () => {
  const backend = createBackend();
  const { purchaseOrders } = backend.data;
  const id = purchaseOrders.find(({ status }) => status === 'preparing')?.id ?? 0;
  const page = await openPage(OrderPage, { as: 'supplier', backend, params: { poId: id } });
  const path = `/organizations/13/purchase-orders/${id}/`;
  await changeMeanwhile(page, path, 'Mark dispatched', 'Mark delivered', () =>
    purchaseOrders.update(id, { status: 'dispatched' }),
  );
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
  const variant_id = catalogItems.get(line?.catalogItem)?.variant;
  const offer = { variant_id, supplier_price: '5000.00', moq: 6, is_published: true };
  const path = `/organizations/11/purchase-orders/${draft?.id}/`;
  await changeMeanwhile(page, path, /3400\.00 each/, /5000\.00 each/, () =>
    signedIn(backend, 'supplier', 13).call('POST', '/organizations/13/catalog/', offer),
  );
  await pause(200);
  await fireEvent.press(screen.getByRole('button', { name: 'Submit order' }));
  await pause(1500);
  expect(draft?.status).toBe('draft');
});

/** A delivered order, of whose first line six are still to come, and of the other one nothing can. */
async function openReceiving() {
  const backend = createBackend();
  const { purchaseOrders, purchaseOrderLines, purchaseReceipts } = backend.data;
  const order = purchaseOrders.find(({ status }) => status === 'delivered');
  const [line, ...others] = purchaseOrderLines.where('order', order?.id ?? 0);
  const lineCount = others.length + 1;
  const booked = () => sumOf(purchaseReceipts.where('line', line?.id ?? 0), ({ quantity }) => quantity);
  const before = booked();
  const page = await openPage(OrderPage, { as: 'owner', backend, params: { poId: order?.id } });
  const { asked, holdCall, press, see, type } = page;

  async function receiveTwo() {
    // All of them are drawn by then.
    await waitFor(() => expect(screen.getAllByText(/^Ordered /)).toHaveLength(lineCount));
    for (const box of screen.queryAllByLabelText(/^Receive qty of/)) await fireEvent.changeText(box, '0');
    await type(`Receive qty of ${line?.title}`, '2');
    // It takes no press while the last one shows.
    const button = () => screen.getByRole('button', { name: 'Receive remaining stock' });
    await waitFor(() => expect(button()).toBeEnabled(), { timeout: 5000 });
    await press('Receive remaining stock');
  }
  return {
    ...page,
    received: () => booked() - before,
    receiveTwo,
    /** The page is opened anew while they are on their way, until the returned function is called. */
    async reopenMeanwhile() {
      const arrive = holdCall({ method: 'POST', path: '/**/receive/' });
      await receiveTwo();
      await waitFor(() => expect(asked().at(-1)).toMatch(/receive/));
      await press('Leave');
      await press('Come back');
      await see(/^Sent and not confirmed yet/);
      return arrive;
    },
    /** The answer comes while the phone is in a pocket. */
    async receiveUnread() {
      const pocket = jest.spyOn(activity, 'currentActivity').mockReturnValue('background');
      await receiveTwo();
      await see('Received');
      pocket.mockRestore();
    },
  };
}

test('once the answer for a carton has been read, the next one like it is received without a question', async () => {
  const { see, received, receiveTwo, reopenMeanwhile } = await openReceiving();
  const arrive = await reopenMeanwhile();
  arrive();
  await see('Received');
  await waitFor(() => expect(screen.queryByText(/^No answer came/)).toBeNull());
  await receiveTwo();
  await waitFor(() => expect(received()).toBe(4));
});

test('goods whose answer came while the phone was in a pocket are not said to have got none', async () => {
  const { renew, receiveUnread } = await openReceiving();
  await receiveUnread();
  await renew();
  await pause(READING_MS);
  expect(screen.queryByText(/^No answer came/)).toBeNull();
});

test('who lost an answer, and lent the phone to a colleague who sent the same again, receives it once', async () => {
  const { backend, press, see, restart, received, receiveTwo } = await openReceiving();
  backend.setFaults([{ method: 'POST', path: '/**/receive/', times: 1, drop: 'reply' }]);
  await receiveTwo();
  await see(/^Sent and not confirmed yet/);
  // The colleague does as the page says.
  const colleague = jest.spyOn(cachedUser, 'getCachedUserId').mockResolvedValue(999);
  await restart();
  await press('Send again');
  await press('No, send again');
  await see(/^Booked once: 2/);
  expect(received()).toBe(2);
  // The phone comes back, and the next carton is received as it is, once its user has read of the first.
  colleague.mockRestore();
  await restart();
  await receiveTwo();
  await see(/^Entered since yesterday: [^:]*: Purchase Received, \+2 units/i);
  await press('Receive mine too');
  await waitFor(() => expect(received()).toBe(4));
});

test('goods that are still being sent are not told as without an answer', async () => {
  const { asked, holdCall, see, receiveTwo } = await openReceiving();
  const arrive = holdCall({ method: 'POST', path: '/**/receive/' });
  await receiveTwo();
  await waitFor(() => expect(asked().at(-1)).toMatch(/receive/));
  await pause(500);
  expect(screen.queryByText(/^No answer came/)).toBeNull();
  arrive();
  await see('Received');
});
