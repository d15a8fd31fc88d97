import { screen, waitFor } from '@testing-library/react-native';
import { sumOf } from '@/core/formats/lists';
import { SaleDetailContent } from '@/sales/detail/sale-detail-page';
import { itemName } from '@/sales/item-name';
import { createBackend, openPage } from '@/testing/open-page';
import type { Backend } from '../../../dev-backend/backend';
import { book } from '../../../dev-backend/inventory/booking';
import { saleForm, saleLine } from '../../../dev-backend/sales/testing';
import { saleTotals, unitsOf } from '../../../dev-backend/sales/totals';
import { multipart, sendElsewhere, signedIn } from '../../../dev-backend/testing';

const STORE = 101;

/** One with goods to fetch, and more than 100 to pay. */
function openSale({ data }: Backend) {
  const sale = data.sales.where('store', STORE).find((row) => {
    const { status, fulfillment_status, amount_due } = saleTotals(data, row);
    return status === 'active' && fulfillment_status === 'reserved' && amount_due > 100;
  });
  if (!sale) throw new Error('There is no such sale.');
  return sale;
}

/** What a customer pays, and the goods that they fetch. */
const record = (amount: number, goods: Record<number, number> = {}) =>
  multipart({
    ...{ payment_method: 'cash', delivery_method: 'pickup', status: 'active', amount: String(amount) },
    ...{ qty_by_item_id: JSON.stringify(goods), total_qty: String(sumOf(Object.values(goods), (units) => units)) },
    ...{ amount_paid: '0', amount_due: '0' },
  });

async function openPayments() {
  const backend = createBackend();
  const sale = openSale(backend);
  const paid = () => saleTotals(backend.data, sale).amount_paid;
  const before = paid();
  const params = { saleId: sale.id, storeId: STORE };
  const page = await openPage(SaleDetailContent, { as: 'cashier', backend, params });
  const { press, see, type } = page;
  const path = `/stores/${STORE}/sales/${sale.id}/record/`;
  async function pay(amount: number) {
    await press('Add record');
    await press('Record payment');
    await type('Enter payment amount', String(amount));
    await press('Save record');
  }
  return {
    ...page,
    path,
    paidNow: () => paid() - before,
    pay,
    /** Nobody learns what became of the payment, and its window is closed. */
    async payUnanswered(amount: number, drop: 'reply' | 'request') {
      backend.setFaults([{ method: 'POST', path, drop, times: 1 }]);
      await pay(amount);
      await see(/^No answer came/);
      await press('Close');
      await press('Discard');
    },
    /** On another phone, the same customer's payment. */
    colleaguePays: (amount: number) => sendElsewhere(backend, path, record(amount)),
  };
}

test.each([
  ['the same, entered anew', 20, 'Is this another one?', 'The same one'],
  ['another sum', 30, 'An earlier one may have been done', 'Send this too'],
])(
  'a payment that a colleague enters while a question stands is told before the own goes out: %s',
  async (_what, amount, question, answer) => {
    const { press, see, pay, payUnanswered, paidNow, colleaguePays } = await openPayments();
    await payUnanswered(20, 'request');
    await pay(amount);
    await see(question);
    // The customer stands between two counters: the colleague has entered what they pay.
    await colleaguePays(amount);
    await press(answer);
    await see(/^By now .* is left to pay|^Something like this was entered meanwhile/);
    expect(paidNow()).toBe(amount);
  },
);

test.each([
  ['handed over the goods', 0, 1, 'Delivery, 1 unit'],
  ['entered the payment', 50, 0, 'Payment, ₦50'],
])(
  'of a payment with goods that never arrived, only the rest is entered once a colleague has %s',
  async (_what, amount, units, came) => {
    const backend = createBackend();
    const sale = openSale(backend);
    const [item] = sale.items as [(typeof sale.items)[0]];
    const params = { saleId: sale.id, storeId: STORE };
    const { press, type, see } = await openPage(SaleDetailContent, { as: 'cashier', backend, params });
    const path = `/stores/${STORE}/sales/${sale.id}/record/`;
    backend.setFaults([{ method: 'POST', path, drop: 'request', times: 1 }]);
    await press('Add record');
    await press('Record payment & delivery');
    await type('Enter payment amount', '50');
    await press(`More ${itemName(item)}`);
    await press('Save record');
    await see(/^No answer came/);
    await sendElsewhere(backend, path, record(amount, units ? { [item.id]: units } : {}));
    await press('Save record');
    await see(new RegExp(`^Recorded since your last try: ${came}.*Enter only what is still missing of yours`));
    await waitFor(() => expect(screen.queryByText('Save record')).toBeNull());
    expect(screen.queryByText('It is there')).toBeNull();
  },
);

test('another payment that never left the phone is not told as one that may have been done', async () => {
  const { backend, press, see, pay, payUnanswered, paidNow } = await openPayments();
  await payUnanswered(20, 'reply');
  // The customer pays as much once more.
  await pay(20);
  await see('Is this another one?');
  backend.setFaults([{ method: 'GET', path: '**', drop: 'request' }]);
  await press('Another one');
  await see(/nothing was sent/);
  expect(paidNow()).toBe(20);
});

test('who records a payment within the same second as a colleague reads of theirs', async () => {
  const { asked, holdCall, see, path, pay, paidNow, colleaguePays } = await openPayments();
  const arrive = holdCall({ method: 'POST', path });
  await pay(20);
  await waitFor(() => expect(asked()).toContain(`POST ${path}`));
  await colleaguePays(20);
  arrive();
  await see(/^Entered meanwhile/);
  expect(paidNow()).toBe(40);
});

/** A payment of 50 with one unit, of which a colleague may record a part. */
async function openPaymentWithGoods() {
  const backend = createBackend();
  const { data } = backend;
  const reserved = (item: Parameters<typeof unitsOf>[1]) => unitsOf(data, item).reserved;
  const sale = data.sales
    .where('store', STORE)
    .find((row) => saleTotals(data, row).amount_due > 100 && row.items.some((item) => reserved(item) > 1));
  const item = sale?.items.find((one) => reserved(one) > 1);
  if (!sale || !item) throw new Error('There is no such sale.');
  const params = { saleId: sale.id, storeId: STORE };
  const page = await openPage(SaleDetailContent, { as: 'cashier', backend, params });
  const path = `/stores/${STORE}/sales/${sale.id}/record/`;
  const stands = () => [saleTotals(data, sale).amount_paid, -reserved(item)] as const;
  const before = stands();
  return {
    ...page,
    path,
    booked: () => stands().map((now, at) => now - (before[at] ?? 0)),
    async pay() {
      for (const button of ['Add record', 'Record payment']) await page.press(button);
      await page.type('Enter payment amount', '50');
      await page.press('Save record');
    },
    async enter() {
      for (const button of ['Add record', 'Record payment & delivery']) await page.press(button);
      await page.type('Enter payment amount', '50');
      for (const button of [`More ${itemName(item)}`, 'Save record']) await page.press(button);
    },
    colleagueRecords: (amount: number, units: number) =>
      sendElsewhere(backend, path, record(amount, units ? { [item.id]: units } : {})),
  };
}

const PARTS: [part: string, amount: number, units: number][] = [
  ['the money', 50, 0],
  ['the goods', 0, 1],
];

test.each(PARTS)(
  'who records a payment with its goods reads of a colleague who records %s within the same second',
  async (_part, amount, units) => {
    const { asked, holdCall, see, path, enter, colleagueRecords } = await openPaymentWithGoods();
    const arrive = holdCall({ method: 'POST', path });
    await enter();
    await waitFor(() => expect(asked()).toContain(`POST ${path}`));
    await colleagueRecords(amount, units);
    arrive();
    await see(/^Entered meanwhile/);
  },
);

test.each(PARTS)(
  'who enters a lost payment with its goods anew reads that a colleague has recorded %s since',
  async (_part, amount, units) => {
    const { backend, press, renew, see, path, enter, booked, colleagueRecords } = await openPaymentWithGoods();
    backend.setFaults([{ method: 'POST', path, drop: 'request', times: 1 }]);
    await enter();
    await see(/^No answer came/);
    for (const button of ['Close', 'Discard']) await press(button);
    await colleagueRecords(amount, units);
    await renew();
    await enter();
    await press('The same one');
    await see(/^Recorded since your last try: .*Enter only what is still missing/);
    expect(booked()).toEqual([amount, units]);
    // It may have come on top.
    await enter();
    await press('The same one');
    await see('Payment recorded');
    expect(booked()).toEqual([amount + 50, units + 1]);
  },
);

test('a part that a colleague has recorded is told once: whoever enters theirs anew after that has it booked', async () => {
  const { backend, press, see, path, pay, booked, colleagueRecords } = await openPaymentWithGoods();
  backend.setFaults([{ method: 'POST', path, drop: 'request', times: 1 }]);
  await pay();
  await see(/^No answer came/);
  await colleagueRecords(20, 0);
  await press('Save record');
  await see(/^Recorded since your last try: Payment, ₦20/);
  await pay();
  await press('The same one');
  await see(/^Payment recorded/);
  expect(booked()).toEqual([70, 0]);
});

test('goods that a colleague has handed over are named: they may be others than those whose delivery got no answer', async () => {
  const backend = createBackend();
  const { call } = signedIn(backend, 'manager');
  const goods = ['Pot', 'Pan'].map((title, index) =>
    saleLine(30_001 + index, 2, 100, { title, delivered_qty: 0, reserved_qty: 2 }),
  );
  const form = saleForm(STORE, goods, { fulfillment_status: 'reserved' });
  const { body: sale } = await call('POST', `/stores/${STORE}/sales/`, form, { 'Idempotency-Key': 'both' });
  const params = { saleId: sale.id, storeId: STORE };
  const { press, see } = await openPage(SaleDetailContent, { as: 'cashier', backend, params });
  const path = `/stores/${STORE}/sales/${sale.id}/record/`;
  backend.setFaults([{ method: 'POST', path, drop: 'request', times: 1 }]);
  for (const button of ['Add record', 'Record delivery', /^More .*Pan/, 'Save record']) await press(button);
  await see(/^No answer came/);
  await sendElsewhere(backend, path, record(0, { [sale.items[0].id]: 1 }));
  await press('Save record');
  await see(/^Recorded since your last try: Delivery, 1 .*Pot, pickup.*Enter only what is still missing of yours/);
});

test.each([
  ['the refund', 50, 0, 'Refund, ₦50'],
  ['a part of the refund', 20, 0, 'Refund, ₦20'],
  ['the goods', 0, 1, 'Return, 1 '],
])(
  'of a return with its refund that never arrived, only the rest is entered once a colleague has recorded %s',
  async (_part, amount, units, came) => {
    const backend = createBackend();
    const { call } = signedIn(backend, 'manager');
    const form = saleForm(STORE, [saleLine(30_001, 2, 50)]);
    const { body: sale } = await call('POST', `/stores/${STORE}/sales/`, form, { 'Idempotency-Key': 'pots' });
    const params = { saleId: sale.id, storeId: STORE };
    const { press, type, see } = await openPage(SaleDetailContent, { as: 'manager', backend, params });
    const path = `/stores/${STORE}/sales/${sale.id}/reverse/`;
    backend.setFaults([{ method: 'PATCH', path, drop: 'request', times: 1 }]);
    for (const button of ['Process returns/refunds', itemName(sale.items[0]), 'Next', /^Due back: /, 'Next'])
      await press(button);
    await type('Type REVERSE to confirm', 'reverse');
    await press('Process reverse');
    await see(/^No answer came/);
    await press('OK');
    const back = { id: sale.items[0].id, qty: 1, conditions: ['new'], conditions_qty: {}, reason: 'damaged' };
    const refund = JSON.stringify({ amount, method: 'cash' });
    await sendElsewhere(backend, path, multipart({ items: units ? [JSON.stringify(back)] : [], refund }), 'PATCH');
    await press('Process reverse');
    await see(new RegExp(`^Recorded since your last try: ${came}.*Enter only what is still missing of yours`));
  },
);

test.each([
  ['the same', 1],
  ['the refund', 0],
])('who takes goods back within the same second as a colleague records %s reads of theirs', async (_what, units) => {
  const backend = createBackend();
  const sale = backend.data.sales.where('store', STORE).findLast((row) => {
    const { status } = saleTotals(backend.data, row);
    return status === 'completed' && row.items.some(({ quantity }) => quantity > 1);
  });
  const item = sale?.items.find(({ quantity }) => quantity > 1);
  if (!sale || !item) throw new Error('There is no such sale.');
  const params = { saleId: sale.id, storeId: STORE };
  const { asked, press, type, see, holdCall } = await openPage(SaleDetailContent, { as: 'manager', backend, params });
  const path = `/stores/${STORE}/sales/${sale.id}/reverse/`;
  const arrive = holdCall({ method: 'PATCH', path });
  await press('Process returns/refunds');
  await press(itemName(item));
  await press('Next');
  await press(/^Due back: /);
  await press('Next');
  await type('Type REVERSE to confirm', 'reverse');
  await press('Process reverse');
  await waitFor(() => expect(asked()).toContain(`PATCH ${path}`));
  const back = { id: item.id, qty: 1, conditions: ['new'], conditions_qty: {}, reason: 'damaged' };
  const refund = { amount: item.price, method: 'cash' };
  await sendElsewhere(
    backend,
    path,
    multipart({ items: units ? JSON.stringify(back) : [], refund: JSON.stringify(refund) }),
    'PATCH',
  );
  arrive();
  await see(/^Entered meanwhile/);
  expect(saleTotals(backend.data, sale)).toMatchObject({ returned_qty: 1 + units, amount_refunded: 2 * item.price });
});

test('goods that are fetched while the question about their refund stands are told before it is paid', async () => {
  let now = Date.now();
  const backend = createBackend({ clock: () => now++ });
  const { data } = backend;
  const sale = openSale(backend);
  const path = `/stores/${STORE}/sales/${sale.id}`;
  await sendElsewhere(backend, `${path}/record/`, record(saleTotals(data, sale).amount_due));
  Object.assign(data.stores.get(STORE)?.settings ?? {}, { return_approval_mode: 'manual' });
  data.roles.find(({ name }) => name === 'employee')?.permissions.push('sale.reverse');
  // The customer gives up what they still wait for, and wants all their money back.
  const amount = saleTotals(data, sale).amount_paid;
  const refund = multipart({ refund: JSON.stringify({ amount, method: 'cash' }) });
  await signedIn(backend, 'cashier').call('PATCH', `${path}/reverse/`, refund, { 'Idempotency-Key': 'asked' });
  const params = { saleId: sale.id, storeId: STORE };
  const { press, see } = await openPage(SaleDetailContent, { as: 'manager', backend, params });
  await press('Approve');
  await see(/The customer will no longer get \d+ units? that they still wait for\.$/);
  // At the counter they have changed their mind, and take the goods along.
  const goods = Object.fromEntries(sale.items.map((item) => [item.id, unitsOf(data, item).reserved]));
  await sendElsewhere(backend, `${path}/record/`, record(0, goods));
  await press('Approve all the same');
  await waitFor(() => expect(screen.queryByText('Approve all the same')).toBeNull());
  await see(/changed/);
  expect(saleTotals(data, sale).amount_refunded).toBe(0);
});

test('reserved goods are told as released by the try that releases them', async () => {
  const backend = createBackend();
  Object.assign(backend.data.stores.get(STORE)?.settings ?? {}, { zero_payment_allowed: true });
  const { call } = signedIn(backend, 'manager');
  const goods = saleLine(30_001, 1, 100, { delivered_qty: 0, reserved_qty: 1 });
  const free = { amount_paid: 0, payment_status: 'free', fulfillment_status: 'reserved' } as const;
  const path = `/stores/${STORE}/sales/`;
  const { body } = await call('POST', path, saleForm(STORE, [goods], free), { 'Idempotency-Key': 'kept' });
  const params = { saleId: body.id, storeId: STORE };
  const { press, see, type } = await openPage(SaleDetailContent, { as: 'manager', backend, params });
  backend.setFaults([{ method: 'PATCH', path: '/**/reverse/', drop: 'request', times: 1 }]);
  await press('Process returns/refunds');
  await press('Next');
  await press('Next');
  await type('Type REVERSE to confirm', 'REVERSE');
  await press('Process reverse');
  await see(/^No answer came/);
  await press('OK');
  await press('Process reverse');
  await see('Returns processed successfully.');
});

test('of a payment with goods that got no answer, a colleague’s payment in the same moment is shown beside it', async () => {
  const { asked, holdCall, press, see, path, enter, booked, colleagueRecords } = await openPaymentWithGoods();
  const arrive = holdCall({ method: 'POST', path, drop: 'reply' });
  await enter();
  await waitFor(() => expect(asked()).toContain(`POST ${path}`));
  await colleagueRecords(50, 0);
  arrive();
  await see(/^No answer came/);
  expect(booked()).toEqual([100, 1]);
  await press('Save record');
  await see('Is this another one?');
  await see(/There by now.*Payment, ₦50 cash,/s);
});

test('a payment that got no answer and is there is shown to whoever enters it anew with its goods', async () => {
  const { backend, press, renew, see, path, pay, enter } = await openPaymentWithGoods();
  backend.setFaults([{ method: 'POST', path, drop: 'reply', times: 1 }]);
  await pay();
  await see(/^No answer came/);
  for (const button of ['Close', 'Discard']) await press(button);
  await renew();
  await enter();
  await see('An earlier one may have been done');
  await see(/There by now.*Payment, ₦50 cash,/s);
});

test('a payment that was there before it is sent again is not told as recorded, though a colleague has taken goods back', async () => {
  const backend = createBackend();
  const { call } = signedIn(backend, 'manager');
  const form = saleForm(STORE, [saleLine(30_001, 2, 100)], { amount_paid: 50, payment_status: 'partial' });
  const { body: sale } = await call('POST', `/stores/${STORE}/sales/`, form, { 'Idempotency-Key': 'pots' });
  const params = { saleId: sale.id, storeId: STORE };
  const { press, see, type } = await openPage(SaleDetailContent, { as: 'cashier', backend, params });
  const path = `/stores/${STORE}/sales/${sale.id}`;
  backend.setFaults([{ method: 'POST', path: `${path}/record/`, drop: 'reply', times: 1 }]);
  for (const button of ['Add record', 'Record payment']) await press(button);
  await type('Enter payment amount', '20');
  await press('Save record');
  await see(/^No answer came/);
  const back = { id: sale.items[0].id, qty: 1, conditions: ['new'], conditions_qty: {}, reason: 'damaged' };
  const refund = JSON.stringify({ amount: 0, method: 'cash' });
  await sendElsewhere(backend, `${path}/reverse/`, multipart({ items: JSON.stringify(back), refund }), 'PATCH');
  await press('Save record');
  await press('Send it again');
  await see(/^By now ₦30 is left to pay/);
  // The customer pays as much once more. The sale is read before that is sent, and from then on nothing can be.
  backend.setFaults([
    { method: 'GET', path: `${path}/`, times: 1 },
    { method: 'GET', path: '/**', drop: 'request' },
  ]);
  await press('Save record');
  await see(/^An earlier try had recorded this/);
  await see('₦30');
});

test('who takes money for goods that a colleague has exchanged meanwhile reads on which sale it is owed', async () => {
  const backend = createBackend({ clock: () => Date.now() });
  const { call } = signedIn(backend, 'manager');
  const form = saleForm(STORE, [saleLine(30_001, 1, 20_000)], { amount_paid: 6000, payment_status: 'partial' });
  const { body: sale } = await call('POST', `/stores/${STORE}/sales/`, form, { 'Idempotency-Key': 'dress' });
  const params = { saleId: sale.id, storeId: STORE };
  const { press, see, type } = await openPage(SaleDetailContent, { as: 'cashier', backend, params });
  for (const button of ['Add record', 'Record payment']) await press(button);
  await type('Enter payment amount', '14000');
  const back = { id: sale.items[0].id, qty: 1, conditions: ['new'], conditions_qty: {}, reason: 'wrong_item' };
  const nothing = JSON.stringify({ amount: 0, method: 'cash' });
  const exchange = {
    ...{ returns: JSON.stringify(back), refund: nothing, payment: nothing, note: '', delivery_method: 'pickup' },
    replacements: JSON.stringify({ variant_id: 30_002, quantity: 1, price: 20_000 }),
  };
  await sendElsewhere(backend, `/stores/${STORE}/sales/${sale.id}/exchange/`, multipart(exchange));
  await press(/^(Save record|Complete sale)$/);
  const { sale_ref } = backend.data.sales.all().at(-1) ?? {};
  await see(
    `By now ₦0 is left to pay, no longer ₦14,000. ₦14,000 is left to pay on ${sale_ref}, for what went out in exchange.`,
  );
});

test('goods that a colleague hands over while the last payment is on its way are not told as outstanding', async () => {
  const backend = createBackend();
  const sale = openSale(backend);
  const params = { saleId: sale.id, storeId: STORE };
  const { asked, holdCall, press, see } = await openPage(SaleDetailContent, { as: 'cashier', backend, params });
  const path = `/stores/${STORE}/sales/${sale.id}/record/`;
  const arrive = holdCall({ method: 'POST', path });
  for (const button of ['Add record', 'Record payment', /^Full balance/, /^(Save record|Complete sale)$/])
    await press(button);
  await waitFor(() => expect(asked()).toContain(`POST ${path}`));
  const waiting = sale.items.map((item) => [item.id, unitsOf(backend.data, item).reserved]);
  await sendElsewhere(backend, path, record(0, Object.fromEntries(waiting)));
  arrive();
  await see('Sale completed successfully.');
});

test('who refunds goods that a colleague hands over while that is on its way reads of it before the money is paid out', async () => {
  const backend = createBackend();
  const { call } = signedIn(backend, 'manager');
  const goods = saleLine(30_001, 1, 100, { delivered_qty: 0, reserved_qty: 1 });
  const form = saleForm(STORE, [goods], { fulfillment_status: 'reserved' });
  const { body: sale } = await call('POST', `/stores/${STORE}/sales/`, form, { 'Idempotency-Key': 'kept' });
  const params = { saleId: sale.id, storeId: STORE };
  const { asked, holdCall, press, see, type } = await openPage(SaleDetailContent, { as: 'manager', backend, params });
  const path = `/stores/${STORE}/sales/${sale.id}`;
  const arrive = holdCall({ method: 'PATCH', path: `${path}/reverse/` });
  for (const button of ['Process returns/refunds', 'Next', /^Due back: ₦100/, 'Next']) await press(button);
  await type('Type REVERSE to confirm', 'REVERSE');
  await press('Process reverse');
  await waitFor(() => expect(asked()).toContain(`PATCH ${path}/reverse/`));
  await sendElsewhere(backend, `${path}/record/`, record(0, { [sale.items[0].id]: 1 }));
  arrive();
  await see(/Delivery, 1 unit, .*, the refund may be for these/);
});

test.each([
  ['request', [], /Recount, -1 unit.*If what the customer took is in that already, it counts twice/],
  ['reply', ['It is there'], /^This is there already/],
] as const)(
  'goods are handed over, and counted out before that is sent again, which had lost its %s',
  async (drop, answers, told) => {
    const backend = createBackend({ clock: () => Date.now() });
    const variant = 30_001;
    const pot = saleLine(variant, 2, 100, { title: 'Pot', delivered_qty: 0, reserved_qty: 2 });
    const form = saleForm(STORE, [pot], { fulfillment_status: 'reserved' });
    const { call } = signedIn(backend, 'manager');
    const { body: sale } = await call('POST', `/stores/${STORE}/sales/`, form, { 'Idempotency-Key': 'pot' });
    const params = { saleId: sale.id, storeId: STORE };
    const { press, see } = await openPage(SaleDetailContent, { as: 'cashier', backend, params });
    backend.setFaults([{ method: 'POST', path: `/stores/${STORE}/sales/${sale.id}/record/`, drop, times: 1 }]);
    for (const button of ['Add record', 'Record delivery', /^More .*Pot/, 'Save record']) await press(button);
    await see(/^No answer came/);
    const count = { store: STORE, variant, user: null, created_at: new Date().toISOString(), reason_code: 'recount' };
    book(backend.data, count, '', null, { on_hand: -1 });
    for (const button of ['Save record', ...answers]) await press(button);
    await see(told);
    expect(screen.queryByText('Counted meanwhile') !== null).toBe(drop === 'request');
  },
);

test('goods that were counted out before they were handed over are told, too, where only the answer got lost', async () => {
  const backend = createBackend({ clock: () => Date.now() });
  const variant = 30_001;
  const pot = saleLine(variant, 2, 100, { title: 'Pot', delivered_qty: 0, reserved_qty: 2 });
  const form = saleForm(STORE, [pot], { fulfillment_status: 'reserved' });
  const { call } = signedIn(backend, 'manager');
  const { body: sale } = await call('POST', `/stores/${STORE}/sales/`, form, { 'Idempotency-Key': 'pot' });
  const params = { saleId: sale.id, storeId: STORE };
  const { press, see } = await openPage(SaleDetailContent, { as: 'cashier', backend, params });
  for (const button of ['Add record', 'Record delivery', /^More .*Pot/]) await press(button);
  const count = { store: STORE, variant, user: null, created_at: new Date().toISOString(), reason_code: 'recount' };
  book(backend.data, count, '', null, { on_hand: -1 });
  const path = `/stores/${STORE}/sales/${sale.id}/record/`;
  backend.setFaults([{ method: 'POST', path, drop: 'reply', times: 1 }]);
  await press('Save record');
  await see(/^No answer came/);
  await press('Save record');
  await press('It is there');
  await see(/Recount, -1 unit.*If what the customer took is in that already, it counts twice/);
});
