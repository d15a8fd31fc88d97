import { act, screen } from '@testing-library/react-native';
import { router } from 'expo-router';
import { addToOfflineCart } from '@/pos/carts/offline-carts';
import type { Customer } from '@/records/customer';
import { lineOf } from '@/testing/cart-line';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import type { CustomerRow } from '../../dev-backend/customers/rows';
import { saleForm, saleLine } from '../../dev-backend/sales/testing';
import { multipart, signedIn } from '../../dev-backend/testing';
import { SaleDetailContent } from './detail/sale-detail-page';
import { itemName } from './item-name';

const STORE = 101;
const POT = 30_001;
const ORG = 11;
const MINUTE_MS = 60_000;

afterEach(() => jest.restoreAllMocks());

/** A shop of several people, and a customer whom they all serve. */
function openShop() {
  let ago = 60 * MINUTE_MS;
  const backend = createBackend({ clock: () => Date.now() - ago });
  const customer = backend.data.customers.find(({ store }) => store === STORE);
  let calls = 0;
  const send = async (who: string, method: string, path: string, body?: FormData) => {
    calls += 1;
    const key = { 'Idempotency-Key': `call ${calls}` };
    const reply = await signedIn(backend, who, ORG).call(method, `/stores/${STORE}/sales/${path}`, body, key);
    expect(reply.status).toBeLessThan(300);
    return reply.body;
  };
  const sell = (who: string, goods = saleLine(POT, 2, 100), terms: Parameters<typeof saleForm>[2] = {}) =>
    send(who, 'POST', '', saleForm(STORE, [goods], { customer: customer?.id, ...terms }));
  return {
    backend,
    customer,
    send,
    sell,
    /** Two pots that the customer has yet to fetch and to pay. */
    keep: () =>
      sell('manager', saleLine(POT, 2, 100, { delivered_qty: 0, reserved_qty: 2 }), {
        amount_paid: 10,
        payment_status: 'partial',
        fulfillment_status: 'reserved',
      }),
    record: (who: string, { id, items }: { id: number; items: { id: number }[] }, amount: number, units = 0) =>
      send(
        who,
        'POST',
        `${id}/record/`,
        multipart({
          amount: String(amount),
          qty_by_item_id: JSON.stringify({ [items[0]?.id ?? 0]: units }),
          total_qty: String(units),
          payment_method: 'transfer',
          delivery_method: 'pickup',
          status: 'active',
          amount_paid: '0',
          amount_due: '0',
        }),
      ),
    takeBack: (who: string, { id, items }: { id: number; items: { id: number }[] }, amount: number) => {
      const back = { id: items[0]?.id, qty: 1, conditions: ['new'], conditions_qty: {}, reason: 'other' };
      const refund = JSON.stringify({ amount, method: 'cash' });
      return send(who, 'PATCH', `${id}/reverse/`, multipart({ items: JSON.stringify(back), refund }));
    },
    setAgo: (minutes: number) => {
      ago = minutes * MINUTE_MS;
    },
    open: (as: 'cashier' | 'manager', { id }: { id: number }) =>
      openPage(SaleDetailContent, { as, backend, params: { saleId: id, storeId: STORE } }),
  };
}

const twin = (what: string) => new RegExp(`${what}.*One of these is yours`, 's');

async function pay({ press, type }: Awaited<ReturnType<typeof openPage>>, amount: number) {
  for (const button of ['Add record', 'Record payment']) await press(button);
  await type('Enter payment amount', String(amount));
  await press('Save record');
}

test('a payment that never arrived, and goes out when the line is back, is told with what a colleague entered then', async () => {
  const { backend, keep, setAgo, record, open } = openShop();
  const [sale, other] = [await keep(), await keep()];
  setAgo(0);
  const page = await open('cashier', sale);
  backend.setFaults([{ method: 'POST', path: '/**/record/', drop: 'request', times: 1 }]);
  await pay(page, 50);
  await page.see(/^No answer came/);
  await record('manager', other, 50);
  const now = Date.now.bind(Date);
  jest.spyOn(Date, 'now').mockImplementation(() => now() + 20 * MINUTE_MS);
  await page.press('Save record');
  await page.see(twin(`${other.sale_ref}, Payment, ₦50 transfer`));
});

test.each([
  ['sale', false],
  ['sale and its new customer', true],
])('two who have each entered a %s, and each take theirs back, are told', async (_what, isNew) => {
  const { backend, customer, sell, setAgo, takeBack, open } = openShop();
  setAgo(10);
  const { id, ...known } = customer as CustomerRow;
  const again = isNew ? backend.data.customers.insert(known).id : id;
  const own = await sell('manager', saleLine(POT, 1, 100));
  const theirs = await sell('cashier', saleLine(POT, 1, 100), { customer: again });
  setAgo(0);
  await takeBack('owner', theirs, 100);
  const { press, type, see } = await open('manager', own);
  for (const button of ['Process returns/refunds', itemName(own.items[0]), 'Next', /^Due back: /, 'Next'])
    await press(button);
  await type('Type REVERSE to confirm', 'reverse');
  await press('Process reverse');
  await see(twin(`${theirs.sale_ref}, Return, ₦100 cash`));
});

test('who hands over what was kept is told that a colleague has sold it to the customer at the till', async () => {
  const { keep, sell, setAgo, open } = openShop();
  const sale = await keep();
  setAgo(1);
  const till = await sell('manager');
  setAgo(0);
  const { press, see } = await open('cashier', sale);
  for (const button of ['Add record', 'Record delivery', /^Deliver all/, 'Save record']) await press(button);
  await see(twin(`${till.sale_ref}, Delivery, 2 units`));
});

test('who sells a customer another one of what they got in exchange is not told of the exchange', async () => {
  const { backend, customer, sell, setAgo } = openShop();
  const { body } = await signedIn(backend, 'cashier').call('GET', `/stores/${STORE}/variants/pos/?limit=200`);
  const [bought, wanted] = body.results.filter((one: { available_qty: number }) => one.available_qty > 3);
  const sale = await sell('cashier', saleLine(bought.id, 1, bought.price.final));
  setAgo(0);
  const page = await openApp('/org/cart', { as: 'manager', backend });
  const { press, type, see } = page;
  await see('Cart Is Empty');
  const price = { price: wanted.price.final, total_price: wanted.price.final };
  const buyer = { id: customer?.id, full_name: 'Obinna Eze' } as Customer;
  await addToOfflineCart(STORE, [lineOf(wanted.id, 1, price)], { force_new: true, customer: buyer });
  await page.restart();
  await see('Obinna Eze');
  await act(async () => router.navigate(`/org/history/sales/${sale.id}?storeId=${STORE}`));
  for (const button of ['Exchange items', new RegExp(`^${sale.items[0].product_title}`), 'Add replacement variant'])
    await press(button);
  await type('Search product variant', wanted.barcode);
  for (const button of [new RegExp(`^${wanted.title}`), 'Add replacement', 'Confirm exchange']) await press(button);
  await see(/^Exchange/);
  await act(() => new Promise((resolve) => setTimeout(resolve, 500)));
  await act(async () => router.navigate('/org/cart'));
  for (const button of ['Sell Obinna Eze', 'Confirm sale', 'Continue', 'Complete Sale']) await press(button);
  await see('Sale successful');
  await act(() => new Promise((resolve) => setTimeout(resolve, 500)));
  expect(screen.queryByText('Entered meanwhile')).toBeNull();
});
