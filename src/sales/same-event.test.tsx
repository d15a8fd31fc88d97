import { act, screen } from '@testing-library/react-native';
import { router } from 'expo-router';
import { addToOfflineCart } from '@/pos/carts/offline-carts';
import type { Customer } from '@/records/customer';
import type { SaleItem } from '@/records/sale';
import { lineOf } from '@/testing/cart-line';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import type { CustomerRow } from '../../dev-backend/customers/rows';
import { saleForm, saleLine } from '../../dev-backend/sales/testing';
import { multipart, signedIn } from '../../dev-backend/testing';
import { SaleDetailContent } from './detail/sale-detail-page';
import { itemName } from './item-name';

const STORE = 101;
const POT = 30_001;
const LAMP = 30_002;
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

async function seeNothingTold() {
  await act(() => new Promise((resolve) => setTimeout(resolve, 700)));
  expect(screen.queryByText('Entered meanwhile')).toBeNull();
}

async function takeOneBack({ press, type }: Awaited<ReturnType<typeof openPage>>, item: SaleItem) {
  for (const button of ['Process returns/refunds', itemName(item), 'Next', /^Due back: /, 'Next']) await press(button);
  await type('Type REVERSE to confirm', 'reverse');
  await press('Process reverse');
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
  const page = await open('manager', own);
  await takeOneBack(page, own.items[0]);
  await page.see(twin(`${theirs.sale_ref}, ${isNew ? 'for [^,]*, ' : ''}Return, ₦100 cash`));
});

test.each([
  ['before they decide', false],
  ['once it was looked for, where the line is too slow', true],
])(
  'whoever allows a return reads that the same sale, entered twice, was brought back already: %s',
  async (_, isSlow) => {
    const { backend, sell, setAgo, takeBack, open } = openShop();
    Object.assign(backend.data.stores.get(STORE)?.settings ?? {}, { return_approval_mode: 'manual' });
    backend.data.roles.find(({ name }) => name === 'employee')?.permissions.push('sale.reverse');
    setAgo(12);
    const [theirs, own] = [await sell('owner', saleLine(POT, 1, 100)), await sell('cashier', saleLine(POT, 1, 100))];
    setAgo(2);
    await takeBack('owner', theirs, 100);
    setAgo(1);
    await takeBack('cashier', own, 100);
    setAgo(0);
    const { press, see, holdCall } = await open('manager', own);
    const wait = globalThis.setTimeout;
    jest.spyOn(globalThis, 'setTimeout').mockImplementation((run, ms) => wait(run, ms === 5000 ? 300 : ms));
    const look = isSlow ? holdCall({ method: 'GET', path: '/customers/*/' }) : undefined;
    await press('Approve');
    if (look) await see('Return approved');
    look?.();
    const remedy = isSlow ? 'enter that sale again' : 'reject this one';
    await see(new RegExp(`${theirs.sale_ref}, Return, ₦100 cash.*${remedy}`, 's'));
  },
);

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
  await seeNothingTold();
});

test('who hands over what was kept is not told of a sale whose goods a colleague has taken back', async () => {
  const { keep, sell, setAgo, takeBack, open } = openShop();
  const sale = await keep();
  setAgo(1);
  const till = await sell('manager');
  for (const refund of [100, 100]) await takeBack('manager', till, refund);
  setAgo(0);
  const { press, see } = await open('cashier', sale);
  for (const button of ['Add record', 'Record delivery', /^Deliver all/, 'Save record']) await press(button);
  await see(/^Delivery recorded/);
  await seeNothingTold();
});

test('a payment that a colleague has paid back on the wrong sale is not told to whoever records it on the right one', async () => {
  const { keep, setAgo, record, send, open } = openShop();
  const [sale, wrong] = [await keep(), await keep()];
  setAgo(1);
  await record('manager', wrong, 50);
  const refund = JSON.stringify({ amount: 50, method: 'transfer' });
  await send('manager', 'PATCH', `${wrong.id}/reverse/`, multipart({ refund }));
  setAgo(0);
  const page = await open('cashier', sale);
  await pay(page, 50);
  await page.see('Payment recorded successfully.');
  await seeNothingTold();
});

test('a return that was rejected on the wrong sale is not told to whoever enters it on the right one', async () => {
  const { backend, sell, setAgo, takeBack, open } = openShop();
  const [sale, wrong] = [await sell('manager'), await sell('manager')];
  Object.assign(backend.data.stores.get(STORE)?.settings ?? {}, { return_approval_mode: 'manual' });
  backend.data.roles.find(({ name }) => name === 'employee')?.permissions.push('sale.reverse');
  setAgo(1);
  await takeBack('cashier', wrong, 100);
  const [asked] = backend.data.returns.where('sale', wrong.id);
  const path = `/stores/${STORE}/sales/${wrong.id}/returns/${asked?.id}/reject/`;
  expect((await signedIn(backend, 'owner', ORG).call('POST', path, { note: 'Wrong sale' })).status).toBe(204);
  setAgo(0);
  const page = await open('manager', sale);
  await takeOneBack(page, sale.items[0]);
  await page.see(/^Returns (processed|recorded)$/);
  await seeNothingTold();
});

test('who records a payment is told of a colleague’s on an older sale, also where the customer comes often', async () => {
  const { keep, sell, setAgo, record, open } = openShop();
  const [sale, other] = [await keep(), await keep()];
  setAgo(50);
  for (let visit = 0; visit < 4; visit += 1) await sell('manager', saleLine(LAMP, 1, 100));
  setAgo(1);
  await record('manager', other, 50);
  setAgo(0);
  const page = await open('cashier', sale);
  await pay(page, 50);
  await page.see(twin(`${other.sale_ref}, Payment, ₦50 transfer`));
});

/** A cart with a pot for the customer, and one for a guest. */
async function openCarts() {
  const shop = openShop();
  shop.setAgo(0);
  const page = await openApp('/org/cart', { as: 'cashier', backend: shop.backend });
  const { press, see } = page;
  await see('Cart Is Empty');
  const buyer = { id: shop.customer?.id, full_name: 'Obinna Eze' } as Customer;
  await addToOfflineCart(STORE, [lineOf(POT, 1, { price: 100, total_price: 100 })], {
    force_new: true,
    customer: buyer,
  });
  const lamp = lineOf(LAMP, 1, { price: 20_000, total_price: 20_000 });
  await addToOfflineCart(STORE, [lamp], { force_new: true, order_ref: 'guest' });
  await page.restart();
  const sellCart = async (name: string) => {
    for (const button of [`Sell ${name}`, 'Confirm sale', 'Continue', 'Complete Sale']) await press(button);
  };
  return { ...shop, ...page, sellCart };
}

test.each([
  ['stays to read of it', true],
  ['stays to read of it, also where it is found while they are asked', true, true],
  ['leaves once there is none', false],
])('whoever signs out before a colleague’s same sale was looked for %s', async (_, isThere, isFoundSoon = false) => {
  const { setAgo, sell, sellCart, see, press, path, device, holdCall } = await openCarts();
  setAgo(1);
  if (isThere) await sell('manager', saleLine(POT, 1, 100));
  setAgo(0);
  const look = holdCall({ method: 'GET', path: '/stores/*/sales-list/' });
  await sellCart('Obinna Eze');
  await see('Sale successful');
  await press('Close');
  device.tapNotification({ route: '/org/profile' });
  await press('Logout');
  await see('Sign Out');
  if (isFoundSoon) look();
  if (isFoundSoon) await act(() => new Promise((resolve) => setTimeout(resolve, 500)));
  await press('Sign Out');
  if (!isFoundSoon) await see('Leave before this is checked?');
  look();
  await see(isThere ? /One of these is yours/ : 'Welcome Back');
  if (isThere) expect(path()).toBe('/org/profile');
});

test('a sale that a colleague has entered before is told, too, where the answer to the own one got lost', async () => {
  const { backend, setAgo, sell, sellCart, see, press } = await openCarts();
  setAgo(1);
  const theirs = await sell('manager', saleLine(POT, 1, 100));
  setAgo(0);
  await sellCart('guest');
  await see('Sale successful');
  await press('Close');
  backend.setFaults([{ method: 'POST', path: '/stores/*/sales/', drop: 'reply', times: 2 }]);
  await sellCart('Obinna Eze');
  await see(/may or may not have been made/);
  for (const button of ['OK', 'Complete Sale']) await press(button);
  await see(twin(theirs.sale_ref));
});

test.each([
  ['with another spelling', { first_name: 'Mrs', last_name: 'Balogun' }],
  ['without the number', { phone: '' }],
])('who sells to a customer is told that a colleague has, who has entered them as new %s', async (_, written) => {
  const { backend, customer, sell, sellCart, see } = await openCarts();
  const { id, ...known } = customer as CustomerRow;
  const again = backend.data.customers.insert({ ...known, ...written });
  const theirs = await sell('manager', saleLine(POT, 1, 100), { customer: again.id });
  await sellCart('Obinna Eze');
  await see(twin(theirs.sale_ref));
});

test('who sells to a customer what a relative has bought, who shares the number, reads whose that is', async () => {
  const { backend, customer, sell, sellCart, see } = await openCarts();
  const { id, ...known } = customer as CustomerRow;
  const relative = backend.data.customers.insert({ ...known, first_name: 'Dayo' });
  const theirs = await sell('manager', saleLine(POT, 1, 100), { customer: relative.id });
  await sellCart('Obinna Eze');
  await see(twin(`${theirs.sale_ref}, [^,]*, for Dayo Balogun`));
});

test('who sells a new one for the broken one that a colleague has taken back is not told of the first sale', async () => {
  const { customer, send, setAgo, takeBack, sellCart, see } = await openCarts();
  setAgo(1);
  const goods = [saleLine(POT, 1, 100), saleLine(LAMP, 1, 100)];
  await takeBack('manager', await send('manager', 'POST', '', saleForm(STORE, goods, { customer: customer?.id })), 100);
  setAgo(0);
  await sellCart('Obinna Eze');
  await see('Sale successful');
  await seeNothingTold();
});

test.each([
  ['is shown', []],
  ['can’t be read on the weak line', [{ method: 'GET', path: '/stores/*/sales-list/', drop: 'reply' as const }]],
])(
  'who sells a customer another one after a lost answer is not told of the own first sale, which %s',
  async (_, faults) => {
    const backend = createBackend({ clock: () => Date.now() });
    const before = backend.data.sales.all().length;
    const { press, see, type } = await openApp(`/org/pos/${POT}`, { as: 'cashier', backend });
    const sell = async () => {
      await press('Sell now');
      await type('Search by name, phone, or email', 'Obinna');
      for (const button of [/^Obinna Eze/, 'Continue', 'Continue', 'Complete Sale']) await press(button);
    };
    await type('Enter Unit Quantity', '1');
    backend.setFaults([{ method: 'POST', path: '/stores/*/sales/', drop: 'reply', times: 2 }]);
    await sell();
    await see(/may or may not have been made/);
    for (const button of ['OK', 'Close']) await press(button);
    backend.setFaults(faults);
    await sell();
    await see('Is this another one?');
    backend.setFaults([]);
    await press('Another one');
    await see('Sale successful');
    expect(backend.data.sales.all()).toHaveLength(before + 2);
    await seeNothingTold();
  },
);
