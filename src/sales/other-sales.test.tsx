import { act, fireEvent, screen } from '@testing-library/react-native';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { saleForm, saleLine } from '../../dev-backend/sales/testing';
import { multipart, signedIn } from '../../dev-backend/testing';
import { SaleDetailContent } from './detail/sale-detail-page';

const STORE = 101;

/** A customer has two open sales of the same pots, one of them on so many lines. */
async function twoSales(lines = 1) {
  let ago = 60 * 60_000;
  const backend = createBackend({ clock: () => Date.now() - ago });
  const { call } = signedIn(backend, 'manager');
  const [customer] = backend.data.customers.filter(({ store }) => store === STORE);
  const sell = async (key: string, of = 1) => {
    const pots = Array.from({ length: of }, () => saleLine(30_001, 2, 100, { delivered_qty: 0, reserved_qty: 2 }));
    const terms: Parameters<typeof saleForm>[2] = {
      amount_paid: 10,
      payment_status: 'partial',
      fulfillment_status: 'reserved',
      customer: customer?.id,
    };
    return (await call('POST', `/stores/${STORE}/sales/`, saleForm(STORE, pots, terms), { 'Idempotency-Key': key }))
      .body;
  };
  const [own, other] = [await sell('own', lines), await sell('other')];
  ago = 0;
  /** On the other one. */
  const colleagueRecords = (theirs: { amount: number; units: number }) => {
    const record = multipart({
      amount: String(theirs.amount),
      qty_by_item_id: JSON.stringify({ [other.items[0].id]: theirs.units }),
      total_qty: String(theirs.units),
      payment_method: 'transfer',
      delivery_method: 'pickup',
      status: 'active',
      amount_paid: '0',
      amount_due: '0',
    });
    return call('POST', `/stores/${STORE}/sales/${other.id}/record/`, record, { 'Idempotency-Key': 'theirs' });
  };
  return { backend, own, other, colleagueRecords };
}

async function open(theirs?: { amount: number; units: number }, lines?: number) {
  const { backend, own, other, colleagueRecords } = await twoSales(lines);
  if (theirs) await colleagueRecords(theirs);
  const page = await openPage(SaleDetailContent, {
    as: 'cashier',
    backend,
    params: { saleId: own.id, storeId: STORE },
  });
  await page.press('Add record');
  return { ...page, own, other };
}

type Opened = Pick<Awaited<ReturnType<typeof openPage>>, 'press' | 'type'>;

async function pay({ press, type }: Opened) {
  await press('Record payment');
  await type('Enter payment amount', '50');
  await press('Save record');
}

async function seeNothingTold() {
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(screen.queryByText('Entered meanwhile')).toBeNull();
}

test.each([
  [50, true],
  [60, false],
])(
  'a payment of 50, and of %i by a colleague on another sale of the customer: is it told? %s',
  async (amount, isTold) => {
    const page = await open({ amount, units: 0 });
    await pay(page);
    await page.see('Payment recorded successfully.');
    if (isTold) await page.see(new RegExp(`${page.other.sale_ref}, Payment, ₦50 transfer.*One of these is yours`, 's'));
    else await seeNothingTold();
  },
);

test.each([1, 2])(
  'goods that a colleague has handed over on another sale of the customer are told, if they stand on %i lines',
  async (lines) => {
    const { press, see, other } = await open({ amount: 0, units: 1 }, lines);
    await press('Record delivery');
    const [more] = screen.getAllByLabelText(/^More /);
    if (more) await act(async () => fireEvent.press(more));
    await press('Save record');
    await see(new RegExp(`${other.sale_ref}, Delivery, 1 unit.*One of these is yours`, 's'));
  },
);

test('what the customer has bought on the same visit is not taken for what a colleague has entered', async () => {
  const page = await open();
  const bought = saleForm(STORE, [saleLine(30_001, 1, 50)], { customer: page.own.customer.id });
  const { call } = signedIn(page.backend, 'cashier');
  await call('POST', `/stores/${STORE}/sales/`, bought, { 'Idempotency-Key': 'bought' });
  await pay(page);
  await page.see('Payment recorded successfully.');
  await seeNothingTold();
});

test('a colleague’s payment on another sale is told, too, where the answer to the own one got lost', async () => {
  const page = await open({ amount: 50, units: 0 });
  page.backend.setFaults([{ method: 'POST', path: '/**/record/', drop: 'reply', times: 1 }]);
  await pay(page);
  await page.see(/^No answer came/);
  for (const button of ['Save record', 'It is there']) await page.press(button);
  await page.see(new RegExp(`${page.other.sale_ref}, Payment, ₦50 transfer.*One of these is yours`, 's'));
});

test('a colleague’s payment on another sale is told, too, where the line was gone when it was looked for', async () => {
  const page = await open({ amount: 50, units: 0 });
  const path = `/customers/${page.own.customer.id}/`;
  page.backend.setFaults([{ method: 'GET', path, drop: 'reply', times: 2 }]);
  await pay(page);
  await page.see(new RegExp(`${page.other.sale_ref}, Payment, ₦50 transfer.*One of these is yours`, 's'));
});

test('where the line fails as the other sales are read, only what got no answer is asked for again', async () => {
  const page = await open({ amount: 50, units: 0 });
  const calls = () => page.asked().filter((call) => call === `GET /customers/${page.own.customer.id}/`).length;
  page.backend.setFaults([{ method: 'GET', path: `/stores/*/sales/${page.other.id}/`, drop: 'reply', times: 1 }]);
  await pay(page);
  await page.see(new RegExp(`${page.other.sale_ref}, Payment, ₦50 transfer.*One of these is yours`, 's'));
  expect(calls()).toBe(1);
});

const pageOf = ({ id }: { id: number }) => ({
  route: '/org/history/sales/[saleId]',
  params: { saleId: String(id), storeId: String(STORE) },
});

test('who pays two sales is not told of the first one, though its answer got lost', async () => {
  const { backend, own, other } = await twoSales();
  const app = await openApp(`/org/history/sales/${other.id}?storeId=${STORE}`, { as: 'cashier', backend });
  backend.setFaults([{ method: 'POST', path: '/**/record/', drop: 'reply', times: 1 }]);
  await app.press('Add record');
  await pay(app);
  await app.see(/^No answer came/);
  for (const button of ['Save record', 'It is there']) await app.press(button);
  await act(async () => app.device.tapNotification(pageOf(own)));
  await app.see(own.sale_ref);
  await app.press('Add record');
  await pay(app);
  await app.see('Payment recorded successfully.');
  await seeNothingTold();
});

test('the next user of the phone is told of what the last one has recorded on another sale', async () => {
  const { backend, own, other } = await twoSales();
  const app = await openApp(`/org/history/sales/${other.id}?storeId=${STORE}`, { as: 'cashier', backend });
  await app.press('Add record');
  await pay(app);
  await app.see('Payment recorded successfully.');
  await act(async () => app.device.tapNotification({ route: '/org/profile' }));
  for (const button of ['Logout', 'Sign Out']) await app.press(button);
  await app.see('Welcome Back');
  await app.signIn('manager');
  await app.see('Business Overview');
  await act(async () => app.device.tapNotification(pageOf(own)));
  await app.press('Add record');
  await pay(app);
  await app.see(new RegExp(`${other.sale_ref}, Payment, ₦50 cash.*One of these is yours`, 's'));
});

test('the other sales are read one by one, so that the next customer’s calls get through', async () => {
  const page = await open();
  const release = page.holdReplies(`/sales/${page.other.id}/`);
  await pay(page);
  await page.see('Payment recorded successfully.');
  await new Promise((resolve) => setTimeout(resolve, 500));
  const others = page
    .asked()
    .filter((call) => /^GET .*\/sales\/\d+\/$/.test(call) && !call.includes(`/${page.own.id}/`));
  expect(others).toEqual([`GET /stores/${STORE}/sales/${page.other.id}/`]);
  release();
});
