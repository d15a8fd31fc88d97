import { screen, waitFor } from '@testing-library/react-native';
import { SaleDetailContent } from '@/sales/detail/sale-detail-page';
import { itemName } from '@/sales/item-name';
import { createBackend, openPage } from '@/testing/open-page';
import { saleTotals, unitsOf } from '../../../dev-backend/sales/totals';
import { multipart, signedIn } from '../../../dev-backend/testing';

const STORE = 101;

async function openPayments() {
  const backend = createBackend();
  const sale = backend.data.sales.where('store', STORE).find((row) => {
    const { status, fulfillment_status, amount_due } = saleTotals(backend.data, row);
    return status === 'active' && fulfillment_status === 'reserved' && amount_due > 100;
  });
  if (!sale) throw new Error('There is no such sale.');
  const paid = () => saleTotals(backend.data, sale).amount_paid;
  const before = paid();
  const params = { saleId: sale.id, storeId: STORE };
  const page = await openPage(SaleDetailContent, { as: 'cashier', backend, params });
  const path = `/stores/${STORE}/sales/${sale.id}/record/`;
  return {
    ...page,
    sale,
    path,
    paidNow: () => paid() - before,
    async pay(amount: string) {
      await page.press('Add record');
      await page.press('Record payment');
      await page.type('Enter payment amount', amount);
      await page.press('Save record');
    },
    /** On another phone, the same customer's payment. */
    async colleaguePays(amount: string) {
      const how = { payment_method: 'cash', delivery_method: 'pickup', status: 'active' };
      const rest = { qty_by_item_id: '{}', total_qty: '0', amount_paid: '0', amount_due: '0' };
      const body = multipart({ ...how, amount, ...rest });
      const { status } = await signedIn(backend, 'manager').call('POST', path, body, { 'Idempotency-Key': 'other' });
      expect(status).toBe(200);
    },
  };
}

test.each([
  ['the same, entered anew', '20', 'Is this another one?', 'The same one'],
  ['another sum', '30', 'An earlier one may have been done', 'Send this too'],
])(
  'a payment that a colleague enters while a question stands is told before the own goes out: %s',
  async (_what, amount, question, answer) => {
    const { backend, path, press, see, pay, paidNow, colleaguePays } = await openPayments();
    backend.setFaults([{ method: 'POST', path, drop: 'request', times: 1 }]);
    await pay('20');
    await see(/^No answer came/);
    await press('Close');
    await press('Discard');
    await pay(amount);
    await see(question);
    // The customer stands between two counters: the colleague has entered what they pay.
    await colleaguePays(amount);
    await press(answer);
    await waitFor(() =>
      expect(
        screen.queryAllByText(/^By now|ntered meanwhile|One of these is yours|recorded successfully/).length,
      ).toBeGreaterThan(0),
    );
    expect(paidNow()).toBe(Number(amount));
    await see(/^By now .* is left to pay|^Something like this was entered meanwhile/);
  },
);

const form = (amount: string) =>
  multipart({
    ...{ payment_method: 'cash', delivery_method: 'pickup', status: 'active', amount, qty_by_item_id: '{}' },
    ...{ total_qty: '0', amount_paid: '0', amount_due: '0' },
  });

const isOver = () =>
  waitFor(() => expect(screen.queryAllByText(/^Entered meanwhile|successfully\.$/).length).toBeGreaterThan(0));

test('who records a payment within the same second as a colleague reads of theirs', async () => {
  const backend = createBackend();
  const sale = backend.data.sales.where('store', STORE).find((row) => {
    const { status, amount_due } = saleTotals(backend.data, row);
    return status === 'active' && amount_due > 100;
  });
  if (!sale) throw new Error('There is no such sale.');
  const before = saleTotals(backend.data, sale).amount_paid;
  const params = { saleId: sale.id, storeId: STORE };
  const { press, type, see, holdCall } = await openPage(SaleDetailContent, { as: 'cashier', backend, params });
  const path = `/stores/${STORE}/sales/${sale.id}/record/`;
  const arrive = holdCall({ method: 'POST', path });
  await press('Add record');
  await press('Record payment');
  await type('Enter payment amount', '20');
  await press('Save record');
  await waitFor(() => expect(backend.calls.some((call) => call.path === path)).toBe(true));
  const { status } = await signedIn(backend, 'manager').call('POST', path, form('20'), { 'Idempotency-Key': 'other' });
  expect(status).toBe(200);
  arrive();
  await isOver();
  expect(saleTotals(backend.data, sale).amount_paid).toBe(before + 40);
  await see('Entered meanwhile');
});

test('who takes goods back within the same second as a colleague reads of theirs', async () => {
  const backend = createBackend();
  const sale = backend.data.sales.where('store', STORE).findLast((row) => {
    const { status } = saleTotals(backend.data, row);
    return status === 'completed' && row.items.some(({ quantity }) => quantity > 1);
  });
  const item = sale?.items.find(({ quantity }) => quantity > 1);
  if (!sale || !item) throw new Error('There is no such sale.');
  const params = { saleId: sale.id, storeId: STORE };
  const { press, type, see, holdCall } = await openPage(SaleDetailContent, { as: 'manager', backend, params });
  const path = `/stores/${STORE}/sales/${sale.id}/reverse/`;
  const arrive = holdCall({ method: 'PATCH', path });
  await press('Process returns/refunds');
  await press(itemName(item));
  await press('Next');
  await press(/^Due back: /);
  await press('Next');
  await type('Type REVERSE to confirm', 'reverse');
  await press('Process reverse');
  await waitFor(() => expect(backend.calls.some((call) => call.path === path)).toBe(true));
  const back = { id: item.id, qty: 1, conditions: ['new'], conditions_qty: {}, reason: 'damaged' };
  const refund = { amount: item.price, method: 'cash' };
  const body = multipart({ items: JSON.stringify(back), refund: JSON.stringify(refund) });
  const { status } = await signedIn(backend, 'owner', 11).call('PATCH', path, body, { 'Idempotency-Key': 'other' });
  expect(status).toBe(200);
  arrive();
  await isOver();
  expect(saleTotals(backend.data, sale)).toMatchObject({ returned_qty: 2, amount_refunded: 2 * item.price });
  await see('Entered meanwhile');
});

const record = (amount: number, goods: Record<number, number>) =>
  multipart({
    ...{ payment_method: 'cash', delivery_method: 'pickup', status: 'active', amount: String(amount) },
    qty_by_item_id: JSON.stringify(goods),
    total_qty: String(Object.values(goods).reduce((sum, units) => sum + units, 0)),
    ...{ amount_paid: '0', amount_due: '0' },
  });

test('goods that are fetched while the question about their refund stands are told before it is paid', async () => {
  let now = Date.now();
  const backend = createBackend({ clock: () => now++ });
  const sale = backend.data.sales.where('store', STORE).find((row) => {
    const { status, fulfillment_status, amount_due } = saleTotals(backend.data, row);
    return status === 'active' && fulfillment_status === 'reserved' && amount_due > 100;
  });
  if (!sale) throw new Error('There is no such sale.');
  const keyed = (key: string) => ({ 'Idempotency-Key': key });
  const { call } = signedIn(backend, 'partner', 11);
  const path = `/stores/${STORE}/sales/${sale.id}`;
  await call('POST', `${path}/record/`, record(saleTotals(backend.data, sale).amount_due, {}), keyed('paid'));
  Object.assign(backend.data.stores.get(STORE)?.settings ?? {}, { return_approval_mode: 'manual' });
  backend.data.roles.find(({ name }) => name === 'employee')?.permissions.push('sale.reverse');
  // The customer gives up what they still wait for, and wants all their money back.
  const amount = saleTotals(backend.data, sale).amount_paid;
  const refund = multipart({ refund: JSON.stringify({ amount, method: 'cash' }) });
  await signedIn(backend, 'cashier').call('PATCH', `${path}/reverse/`, refund, keyed('asked'));
  const params = { saleId: sale.id, storeId: STORE };
  const { press, see } = await openPage(SaleDetailContent, { as: 'manager', backend, params });
  await press('Approve');
  await see(/The customer will no longer get \d+ units? that they still wait for\.$/);
  // At the counter they have changed their mind, and take the goods along.
  const goods = Object.fromEntries(sale.items.map((item) => [item.id, unitsOf(backend.data, item).reserved]));
  const { status } = await call('POST', `${path}/record/`, record(0, goods), keyed('fetched'));
  expect(status).toBe(200);
  await press('Approve all the same');
  await waitFor(() => expect(screen.queryByText('Approve all the same')).toBeNull());
  await waitFor(() => expect(screen.queryAllByText(/Return approved|changed/).length).toBeGreaterThan(0));
  expect(saleTotals(backend.data, sale).amount_refunded).toBe(0);
});
