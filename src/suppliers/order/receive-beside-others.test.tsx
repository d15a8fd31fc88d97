import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import type { ComponentType } from 'react';
import { READING_MS } from '@/core/use-hold-true';
import { findUntold } from '@/old/open-try';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { withDoors } from '@/testing/with-doors';
import { book, receive } from '../../../dev-backend/inventory/booking';
import { sendElsewhere, signedIn } from '../../../dev-backend/testing';
import { PurchaseOrderDetailPage } from './purchase-order-detail-page';

const passReadingMoment = () => new Promise((resolve) => setTimeout(resolve, READING_MS + 100));

const OrderPage = withDoors(PurchaseOrderDetailPage);

async function open(Page: ComponentType = OrderPage) {
  const backend = createBackend();
  const { data } = backend;
  const order = data.purchaseOrders.find(({ status }) => status === 'delivered');
  const sum = (id: number) => data.purchaseReceipts.where('line', id).reduce((all, { quantity }) => all + quantity, 0);
  const lines = data.purchaseOrderLines
    .where('order', order?.id ?? 0)
    .filter(({ id, quantity }) => quantity - sum(id) >= 4);
  const page = await openPage(Page, { as: 'owner', backend, params: { poId: order?.id } });
  await page.see(/^Ordered/);
  const before = lines.map(({ id }) => sum(id));
  const enter = async (...units: (number | undefined)[]) => {
    for (const [at, line] of lines.entries()) {
      const box = `Receive qty of ${line.title}`;
      if (screen.queryByLabelText(box)) await page.type(box, String(units[at] ?? 0));
    }
  };
  const press = async (button: string) => {
    await passReadingMoment();
    await page.press(button);
  };
  const receive = () => press('Receive remaining stock');
  /** Of the next call, or of the one after it. */
  const lose = (drop: 'reply' | 'request', isSecond = false) => {
    const next = { method: 'POST', path: '/**/receive/', times: 1 };
    backend.setFaults([...(isSecond ? [{ ...next, delayMs: 1 }] : []), { ...next, drop }]);
  };
  return {
    ...page,
    lines,
    at: `/organizations/11/purchase-orders/${order?.id}/`,
    enter,
    receive,
    sendAgain: () => press('Send again'),
    lose,
    /** A parcel that gets no answer. */
    loseFirst: async (drop: 'reply' | 'request', ...units: number[]) => {
      lose(drop);
      await enter(...units);
      await receive();
      await page.see(/^Sent and not confirmed yet/);
    },
    /** How many of the first line were still to come. */
    rest: (lines[0]?.quantity ?? 0) - (before[0] ?? 0),
    came: () => lines.map(({ id }, at) => sum(id) - (before[at] ?? 0)),
    colleague: (at: number, quantity: number) =>
      data.purchaseReceipts.insert({
        line: lines[at]?.id ?? 0,
        quantity,
        key: `other${Math.random()}`,
        batch: 0,
        created_at: '',
      }),
  };
}

test.each(['reply', 'request'] as const)(
  'of two parcels, the first after a lost %s, both are booked once',
  async (drop) => {
    const page = await open();
    await page.loseFirst(drop, 2, 1);
    for (const box of screen.getAllByLabelText(/^Receive qty of/)) expect(box).toBeDisabled();
    await page.sendAgain();
    await page.press('No, send again');
    await page.see(/^Booked once: 3\. /);
    await page.enter(2, 0);
    await page.receive();
    await waitFor(() => expect(page.came().slice(0, 2)).toEqual([4, 1]));
    await passReadingMoment();
    expect(screen.queryByText(/^No answer came|One of these is yours/)).toBeNull();
  },
);

test.each<[string, 'reply' | 'request', entered: number[], answers: string[], inTheEnd: number[]]>([
  ['has counted too few', 'request', [3, 1], [], [3, 1]],
  ['was one row too high', 'request', [0, 2], [], [0, 2]],
  ['has counted too few, which were booked', 'reply', [1, 0], ['Enter the rest'], [3, 1]],
])('who %s, and got no answer, can put that right', async (_who, drop, entered, answers, inTheEnd) => {
  const page = await open();
  await page.loseFirst(drop, 2, 1);
  await passReadingMoment();
  await page.press('Correct it');
  for (const answer of answers) await page.press(answer);
  await page.see('Enter what is missing');
  const left = page.lines.slice(0, 2).map(({ title }) => screen.getByLabelText(`Receive qty of ${title}`).props.value);
  expect(left).toEqual(drop === 'request' ? ['2', '1'] : ['0', '0']);
  await page.enter(...entered);
  await page.receive();
  await waitFor(() => expect(page.came().slice(0, 2)).toEqual(inTheEnd));
  expect(screen.queryByText(/^Sent and not confirmed yet/)).toBeNull();
});

test('a colleague’s equal carton is not taken for a part of what is corrected, which comes in whole or not at all', async () => {
  const page = await open();
  await page.loseFirst('request', 2, 3);
  page.colleague(0, 2);
  await passReadingMoment();
  await page.press('Correct it');
  await page.see('Enter what is missing');
  await page.enter(2, 1);
  await page.receive();
  // It may be the same carton.
  await page.see(/^Received meanwhile: [^:]*: 2 Receive/);
  await page.press('Receive mine too');
  await waitFor(() => expect(page.came().slice(0, 2)).toEqual([4, 1]));
});

test('of a parcel without an answer, a colleague has entered a part, and the next carton: only the rest is received', async () => {
  const page = await open();
  await page.loseFirst('request', 4, 2);
  page.colleague(0, 1);
  page.colleague(1, 2);
  await page.sendAgain();
  await page.press('Yes, enter the rest');
  await page.see('Enter what is missing');
  // What was entered elsewhere is not taken off twice, though the rest gets no answer either.
  await page.loseFirst('request', 3, 2);
  await page.sendAgain();
  await page.press('No, send again');
  await page.see(/^Booked once: 5/);
  await passReadingMoment();
  expect(page.came().slice(0, 2)).toEqual([4, 4]);
  expect(screen.queryByText(/^No answer came|One of these is yours/)).toBeNull();
});

test('goods without an answer that were restocked by hand meanwhile do not come in twice', async () => {
  const page = await open();
  await page.loseFirst('request', 2, 1);
  await page.sendAgain();
  await page.press('Yes, enter the rest');
  await page.see('Enter what is missing');
  await page.receive();
  await page.see('All boxes hold 0. Enter what has arrived.');
  expect(page.came().slice(0, 2)).toEqual([0, 0]);
});

test.each(['on the order', 'by hand', 'by a count'])(
  'a parcel that a colleague has entered %s before the page was opened is asked about, once',
  async (how) => {
    const page = await open();
    const [line] = page.lines;
    const { body: order } = await signedIn(page.backend, 'owner', 11).call('GET', page.at);
    const variant = order.items.find(({ id }: { id: number }) => id === line?.id).retailer_variant;
    const { data } = page.backend;
    const product = data.variants.get(variant)?.product;
    const there = data.movements.where('variant', variant).reduce((all, { on_hand }) => all + on_hand, 0);
    const ways: Record<string, [path: string, body: object]> = {
      'on the order': [
        `${page.at}receive/`,
        { receipts: [{ item_id: line?.id, quantity: 3, idempotency_key: 'theirs' }] },
      ],
      'by hand': [
        `/products/${product}/variants/${variant}/inventory/restock/`,
        { reason_code: 'restocked', quantity: 3, cost_price: 100, batch_number: 'BN-3', note: '' },
      ],
      'by a count': [
        `/stores/101/inventory/variants/${variant}/adjust/`,
        {
          reason_code: 'recount',
          mode: 'set',
          set_to: there + 3,
          batch_id: data.batches.where('variant', variant)[0]?.id,
        },
      ],
    };
    await sendElsewhere(page.backend, ...(ways[how] as (typeof ways)[string]));
    await page.restart();
    await page.see(/^Ordered/);
    await page.enter(1);
    await page.receive();
    await page.see(/^Entered since yesterday: [^:]*: .*, \+3 units[ ,]/);
    await page.press('Receive mine too');
    await page.see('Received');
    const came = page.came()[0];
    await page.enter(1);
    await page.receive();
    await waitFor(() => expect(page.came()[0]).toBe(Number(came) + 1));
  },
);

test('whoever has read of a colleague’s goods is not told of them again after another lost answer', async () => {
  const page = await open();
  await page.loseFirst('request', 1, 0);
  page.colleague(0, 1);
  page.lose('reply');
  await page.sendAgain();
  await page.press('No, send again');
  await waitFor(() => expect(page.came()[0]).toBe(2));
  await page.see(/^Sent and not confirmed yet/);
  await page.sendAgain();
  await page.press('No, send again');
  await page.see(/^Booked once: 1\. /);
  await passReadingMoment();
  expect(page.came()[0]).toBe(2);
  expect(screen.queryByText(/One of these is yours/)).toBeNull();
});

/** They have come, but the order can't be read anew. */
async function receiveAndCut(page: Awaited<ReturnType<typeof open>>, units: number) {
  const book = page.holdReplies(`${page.at}receive/`);
  await page.enter(units);
  await page.receive();
  await waitFor(() => expect(page.came()[0]).toBe(units));
  page.backend.setFaults([{ method: 'GET', path: page.at, drop: 'request', times: 10 }]);
  book();
  await page.see('Refresh order');
  page.backend.setFaults([]);
}

test('own goods are not told as received by others, where the page could not be renewed at once', async () => {
  const page = await open();
  await receiveAndCut(page, 1);
  await page.enter(1);
  await passReadingMoment();
  await page.press('Refresh order');
  await page.see('Receive remaining stock');
  await page.receive();
  await passReadingMoment();
  expect(screen.queryByText(/^Some of these were received meanwhile/)).toBeNull();
  expect(page.came()[0]).toBe(2);
});

test('whoever completes an order is told of what got no answer, and of what was not sent yet', async () => {
  const page = await open();
  await page.enter(2);
  await passReadingMoment();
  await page.press('Mark completed');
  await page.see(/What you have entered is not received yet\.$/);
  await page.press('Cancel');
  await page.loseFirst('request', 2);
  await passReadingMoment();
  await page.press('Mark completed');
  await page.see(/can’t be received any more then\. No answer came yet for 2 that you have received\.$/);
});

test('what a colleague has received while a question stood is not received on top', async () => {
  const page = await open();
  await page.loseFirst('request', 0, 2);
  page.colleague(1, 1);
  await page.sendAgain();
  await page.see('Entered elsewhere meanwhile?');
  // The phone lies on the counter meanwhile.
  page.colleague(1, 2);
  await page.press('No, send again');
  await page.see(/^Some of these were received meanwhile/);
  expect(page.came()[1]).toBe(3);
});

test.each([
  ['completed', 'request', 0],
  ['completed', 'reply', 2],
  ['filled', 'request', 0],
] as const)(
  'what got no answer is sent again though a colleague has %s the order: a lost %s',
  async (how, drop, own) => {
    const page = await open();
    await page.loseFirst(drop, 2);
    const others = how === 'filled' ? page.rest : 3;
    page.colleague(0, others);
    const id = page.lines[0]?.order ?? 0;
    if (how === 'completed') page.backend.data.purchaseOrders.update(id, { status: 'completed' });
    await page.renew();
    // What has just moved takes no press.
    await page.see(how === 'completed' ? 'Completed' : /Ordered (\d+) · Received \1\b/);
    await page.sendAgain();
    await page.press('No, send again');
    if (own) await page.see(/^Booked once: 2\./);
    else {
      await page.see(/takes no more of these: .*: 2 What/);
      // The app may end before they have done it.
      await page.renew();
      await page.see(/^Sent and not confirmed yet/);
      await page.press('All of it is there');
    }
    await waitFor(() => expect(screen.queryByText(/^No answer came/)).toBeNull());
    expect(page.came()[0]).toBe(others + own);
  },
);

test.each(['before they press', 'while it is sent'])(
  'who receives goods of an order that a colleague completes %s keeps a note of them',
  async (when) => {
    const page = await open();
    await page.enter(2);
    const complete = () => page.backend.data.purchaseOrders.update(page.lines[0]?.order ?? 0, { status: 'completed' });
    if (when === 'before they press') complete();
    const arrive = page.holdCall({ method: 'POST', path: '/**/receive/' });
    await page.receive();
    await waitFor(() => expect(page.asked().join()).toMatch(/receive/));
    complete();
    arrive();
    await page.see(/^This order is completed.*takes no more of these: .*: 2 What/s);
    await page.press('Not yet');
    await page.see(/^Sent and not confirmed yet/);
    // It was refused, so nobody reads at the next start that it may have been done.
    expect((await findUntold()).untold).toEqual([]);
  },
);

test('what is missing of goods that a colleague has entered in part keeps a note where the order takes no more', async () => {
  const page = await open();
  await page.loseFirst('request', 3);
  page.colleague(0, page.rest);
  await page.sendAgain();
  await page.press('Yes, enter the rest');
  await page.see(/^Enter only what is missing\. This order takes no more of these/);
  await page.press('Not yet');
  await page.see(/^Sent and not confirmed yet/);
});

test('of goods that came in and filled their line nobody reads that they were not received', async () => {
  const page = await open();
  await page.loseFirst('reply', page.rest, 2);
  await passReadingMoment();
  await page.press('Correct it');
  await page.press('Enter the rest');
  await page.see('Is all of it there?');
  await page.press('All of it is there');
  await page.see('Enter what is missing');
});

test.each([
  ['its line', 1, 'Enter what is missing'],
  ['the order', undefined, 'All of it is booked.'],
])(
  'of a parcel that came in nobody reads that it was not received, once a colleague has filled up %s',
  async (_what, lines, told) => {
    const page = await open();
    await page.loseFirst('reply', 2);
    page.colleague(0, page.rest - 2);
    for (const [at, { quantity }] of page.lines.entries()) if (at && !lines) page.colleague(at, quantity);
    await passReadingMoment();
    await page.press('Correct it');
    await page.press('Enter the rest');
    await page.see('Is all of it there?');
    await page.press('All of it is there');
    await page.see(told);
  },
);

test('what was restocked by hand does not stand in the boxes again', async () => {
  const page = await open();
  await page.loseFirst('request', 3, 1);
  page.colleague(0, page.rest - 1);
  await page.sendAgain();
  await page.press('No, send again');
  await page.see(/takes no more of these: [^:]*: 2 What .* The rest/);
  await page.press('All of it is there');
  await page.receive();
  await waitFor(() => expect(page.came().slice(0, 2)).toEqual([page.rest, 1]));
});

test('what was typed does not vanish once a colleague’s goods fill that line', async () => {
  const page = await open();
  await page.enter(2, 1);
  page.colleague(0, page.rest);
  await page.renew();
  await page.see('Only 0 still to come.');
  await page.receive();
  await page.press('Receive mine too');
  await page.see(/^Of these, only so many can be received: .*: 0 What else/);
  await page.press('Receive those');
  await waitFor(() => expect(page.came().slice(0, 2)).toEqual([page.rest, 1]));
});

/** Two have come, and the page is opened anew before the answer, which the returned function lets through. */
async function receiveAndReopen(page: Awaited<ReturnType<typeof open>>) {
  const answer = page.holdReplies(`${page.at}receive/`);
  await page.enter(2);
  await page.receive();
  await waitFor(() => expect(page.came()[0]).toBe(2));
  await page.press('Leave');
  await page.press('Come back');
  await page.see(/^Sent and not confirmed yet/);
  return answer;
}

test('an answer that comes after all does not fill the boxes with what has yet to come', async () => {
  const page = await open();
  const answer = await receiveAndReopen(page);
  answer();
  await waitFor(() => expect(screen.queryByText(/^Sent and not confirmed yet/)).toBeNull());
  for (const box of screen.getAllByLabelText(/^Receive qty of/)) expect(box.props.value).toBe('0');
});

test('after goods whose answer came late, which do not go out again, the next carton counts too', async () => {
  const page = await open();
  const answer = await receiveAndReopen(page);
  // Of a call that isn't needed.
  page.lose('reply');
  await page.sendAgain();
  answer();
  await page.see(/^(Booked once: 2|No answer came, so)/);
  page.backend.setFaults([]);
  await page.enter(2);
  await page.receive();
  await waitFor(() => expect(page.came()[0]).toBe(4));
});

test('what was sent again from another page of the order no longer stands in the boxes of the first', async () => {
  const Beside = withDoors(PurchaseOrderDetailPage);
  const page = await open(() => (
    <>
      <PurchaseOrderDetailPage />
      <Beside />
    </>
  ));
  await page.press('Leave');
  await page.loseFirst('request', 2);
  await page.press('Come back');
  await waitFor(() => expect(screen.getAllByText('Send again')).toHaveLength(2));
  await passReadingMoment();
  await fireEvent.press(screen.getAllByText('Send again')[1] as ReturnType<typeof screen.getByText>);
  await page.press('No, send again');
  await page.see(/^Booked once: 2\. /);
  await page.press('Leave');
  await page.receive();
  await page.see(/^All boxes hold 0/);
  expect(page.came()[0]).toBe(2);
});

test('an emptied box, which looks like none, is asked about before all of that line is received', async () => {
  const page = await open();
  await page.enter(0, 0);
  await page.type(`Receive qty of ${page.lines[0]?.title}`, '');
  await page.receive();
  await page.see(/^These boxes mean all that is still to come:/);
  await page.press('No');
  expect(page.came()[0]).toBe(0);
});

test('a colleague’s next carton is asked about, though it came with the own one that had no answer', async () => {
  const page = await open();
  await page.loseFirst('reply', 2);
  page.colleague(0, 2);
  await page.sendAgain();
  await page.press('No, send again');
  await page.see(/^Booked once: 2/);
  await page.enter(2);
  await page.receive();
  await page.see(/^Received meanwhile: .*: 2 Receive/);
  expect(page.came()[0]).toBe(4);
});

test('who has no line when they send it again reads that this was not sent', async () => {
  const page = await open();
  await page.loseFirst('request', 2);
  page.backend.setFaults([{ method: 'GET', path: page.at, drop: 'request', times: 3 }]);
  await page.sendAgain();
  await page.see(/^There is no connection, so nothing was sent/);
});

test('who receives the same goods in the same moment as a colleague is told of theirs', async () => {
  const page = await open();
  const arrive = page.holdCall({ method: 'POST', path: '/**/receive/' });
  await page.enter(2);
  await page.receive();
  await waitFor(() => expect(page.asked().join()).toMatch(/receive/));
  page.colleague(0, 2);
  arrive();
  await page.see(/^PO-\d+, .*One of these is yours/s);
});

test('whoever leaves while goods are being received is not told that they will be forgotten', async () => {
  const backend = createBackend();
  const order = backend.data.purchaseOrders.find(({ status }) => status === 'delivered');
  const page = await openApp(`/org/manager/suppliers/orders/${order?.id}`, { as: 'owner', backend });
  const [box] = await screen.findAllByLabelText(/^Receive qty of/);
  await fireEvent.changeText(box as NonNullable<typeof box>, '1');
  await passReadingMoment();
  const arrive = page.holdCall({ method: 'POST', path: '/**/receive/' });
  await page.press('Receive remaining stock');
  await page.press('Without these');
  await waitFor(() => expect(page.asked().join()).toMatch(/receive/));
  const at = page.path();
  await page.press('Back');
  await waitFor(() => expect(page.path()).not.toBe(at));
  arrive();
});

test('goods that a colleague takes into the store meanwhile are not received with the others', async () => {
  const backend = createBackend();
  const { purchaseOrders, purchaseOrderLines, purchaseReceipts, catalogImports } = backend.data;
  const order = purchaseOrders.find(({ status }) => status === 'delivered');
  const items = purchaseOrderLines.where('order', order?.id ?? 0).map(({ catalogItem }) => catalogItem);
  const missing = items.filter((item) => !catalogImports.where('catalogItem', item).length);
  const page = await openPage(PurchaseOrderDetailPage, { as: 'owner', backend, params: { poId: order?.id } });
  await page.see('Receive remaining stock');
  await passReadingMoment();
  await signedIn(backend, 'manager', 11).call('POST', '/organizations/11/catalog/import/', {
    store_id: order?.store,
    catalog_item_ids: missing,
    markup_percent: 10,
  });
  const boxes = () => screen.getAllByLabelText(/^Receive qty of/);
  const before = boxes().length;
  await act(async () => page.device.online(false));
  await act(async () => page.device.online(true));
  await waitFor(() => expect(boxes()).toHaveLength(before + missing.length));
  await passReadingMoment();
  await page.press('Receive remaining stock');
  await page.press('Receive all');
  await page.see('Received');
  const came = purchaseReceipts.all().map(({ line }) => purchaseOrderLines.get(line)?.catalogItem);
  expect(came.filter((item) => missing.includes(item ?? 0))).toEqual([]);
});

test('what a colleague has received since the order was opened is not received again, though the page shows it', async () => {
  const page = await open();
  await passReadingMoment();
  page.colleague(0, 2);
  await act(async () => page.device.online(false));
  await act(async () => page.device.online(true));
  await passReadingMoment();
  await page.enter(2);
  await page.receive();
  await page.see(/^Received meanwhile:/);
  expect(page.came()[0]).toBe(2);
  // These are others.
  await page.press('Receive mine too');
  await waitFor(() => expect(page.came()[0]).toBe(4));
});

test.each<[string, (page: Awaited<ReturnType<typeof open>>) => Promise<unknown>, number]>([
  [
    'while other goods of the parcel were entered',
    async (page) => {
      await passReadingMoment();
      page.colleague(0, 2);
      await page.enter(0, 2);
      await page.receive();
      await page.see('Received');
      await page.enter(2);
    },
    2,
  ],
  [
    'before they were typed, though the page did not show it yet',
    async (page) => {
      await page.press('Leave');
      page.colleague(0, 2);
      const answer = page.holdReplies(page.at);
      await page.press('Come back');
      await page.see('Receive remaining stock');
      await page.enter(2);
      answer();
      await passReadingMoment();
    },
    2,
  ],
  [
    'while the line was cut behind an earlier carton',
    async (page) => {
      await receiveAndCut(page, 2);
      page.colleague(0, 2);
      await page.enter(2);
      await passReadingMoment();
      await page.press('Refresh order');
    },
    4,
  ],
])('a carton that a colleague has received is not received again: %s', async (_when, happen, units) => {
  const page = await open();
  await happen(page);
  await page.receive();
  await page.see(/^Received meanwhile:/);
  expect(page.came()[0]).toBe(units);
});

test('what was typed before its user took goods into the store is asked about once a colleague has received it', async () => {
  const backend = createBackend();
  const { purchaseOrders, purchaseOrderLines, purchaseReceipts } = backend.data;
  const order = purchaseOrders.find(({ status }) => status === 'delivered');
  const [line] = purchaseOrderLines.where('order', order?.id ?? 0);
  const page = await openApp(`/org/manager/suppliers/orders/${order?.id}`, { as: 'owner', backend });
  await page.see('Receive remaining stock');
  await passReadingMoment();
  await page.type(`Receive qty of ${line?.title}`, '2');
  const at = page.path();
  await page.press('Import items');
  await waitFor(() => expect(page.path()).not.toBe(at));
  purchaseReceipts.insert({ line: line?.id ?? 0, quantity: 2, key: 'other', batch: 0, created_at: '' });
  const count = purchaseReceipts.all().length;
  await page.renew();
  await page.press('Back');
  await waitFor(() => expect(page.path()).toBe(at));
  await passReadingMoment();
  await page.press('Receive remaining stock');
  await page.press('Without these');
  await page.see(/^Received meanwhile:/);
  expect(purchaseReceipts.all()).toHaveLength(count);
});

test('whoever enters the first goods of a parcel is asked about the others, whose boxes stand below the screen', async () => {
  const page = await open();
  const [, second] = page.lines;
  await page.type(`Receive qty of ${page.lines[0]?.title}`, '2');
  await page.receive();
  await page.see(new RegExp(`^These boxes mean all that is still to come:.*${second?.title}: \\d+`, 's'));
  expect(page.came().every((units) => units === 0)).toBe(true);
  await page.press('Without these');
  await page.see('Received');
  expect(page.came()).toEqual(page.lines.map((_, at) => (at ? 0 : 2)));
});

test('whoever says that all which the page shows has come is not sent to look at it again', async () => {
  const page = await open();
  await passReadingMoment();
  page.colleague(0, 2);
  await page.renew();
  await page.see(new RegExp(`Remaining ${page.rest - 2} `));
  await page.receive();
  await page.press('Receive all');
  await page.see('Received');
  expect(page.came()[0]).toBe(page.rest);
});

test('whoever gets more than was ordered can receive it after a lost answer', async () => {
  const page = await open();
  await page.enter(page.rest + 2);
  await page.see(`Only ${page.rest} still to come.`);
  page.lose('request');
  await page.receive();
  await page.press('Receive those');
  await page.see(/^Sent and not confirmed yet/);
  await page.sendAgain();
  await page.press('No, send again');
  await waitFor(() => expect(page.came()[0]).toBe(page.rest));
});

async function stockOf({ backend, at, lines }: Awaited<ReturnType<typeof open>>, place: number) {
  const { body: order } = await signedIn(backend, 'owner', 11).call('GET', at);
  const variant: number = order.items.find(({ id }: { id: number }) => id === lines[place]?.id).retailer_variant;
  const stock = `/stores/101/inventory/variants/${variant}/`;
  return { variant, stock, batch_id: backend.data.batches.where('variant', variant)[0]?.id };
}

/** A colleague enters goods of a line on the page of its product. */
async function restock(page: Awaited<ReturnType<typeof open>>, place: number, quantity: number) {
  const found = await stockOf(page, place);
  const product = page.backend.data.variants.get(found.variant)?.product;
  const entry = { reason_code: 'restocked', quantity, cost_price: 100, batch_number: `BN-${Math.random()}`, note: '' };
  await sendElsewhere(page.backend, `/products/${product}/variants/${found.variant}/inventory/restock/`, entry);
  return found;
}

test('a colleague’s carton that was entered by hand is told, though as many came in from here before', async () => {
  const page = await open();
  await page.enter(2);
  await page.receive();
  await page.see('Received');
  await restock(page, 0, 2);
  await page.enter(2);
  await page.receive();
  await page.see(/^Entered since yesterday: [^:]*: Restocked, \+2 units/);
});

test('a carton that a colleague enters by hand in the same moment is told, though the line goes just then', async () => {
  const page = await open();
  const arrive = page.holdCall({ method: 'POST', path: '/**/receive/' });
  await page.enter(2);
  await page.receive();
  await waitFor(() => expect(page.asked().join()).toMatch(/receive/));
  await restock(page, 0, 2);
  page.backend.setFaults([{ method: 'GET', path: '/**/history/', drop: 'request', times: 1 }]);
  arrive();
  await page.see(/^PO-\d+, .*One of these is yours/s);
});

test('goods whose answer comes while they are sent again do not hide a carton that a colleague enters by hand', async () => {
  const page = await open();
  const answer = await receiveAndReopen(page);
  await page.sendAgain();
  answer();
  await page.see(/^Booked once: 2/);
  await restock(page, 0, 2);
  await page.enter(2);
  await page.receive();
  await page.see(/^Entered since yesterday: [^:]*: Restocked, \+2 units/);
});

test('what was entered by hand is still asked about once others’ goods of the order have been told', async () => {
  const page = await open();
  await page.loseFirst('request', 2, 1);
  const receipts = [{ item_id: page.lines[0]?.id, quantity: 2, idempotency_key: 'theirs' }];
  await sendElsewhere(page.backend, `${page.at}receive/`, { receipts });
  await restock(page, 1, 1);
  await page.sendAgain();
  await page.see(/Received since, from here or elsewhere: [^:]*: 2 Sent/);
  await page.press('Yes, enter the rest');
  await page.see('Enter what is missing');
  await page.receive();
  await page.see(/^Entered since yesterday: [^:]*: Restocked, \+1 unit /);
});

test('goods that came into one store from here hide none that a colleague has entered in another', async () => {
  const page = await open();
  const { data } = page.backend;
  await page.enter(2);
  await page.receive();
  await page.see('Received');
  const [line] = page.lines;
  const order = data.purchaseOrders.get(line?.order);
  const annex = data.purchaseOrders.find(({ store, buyer }) => buyer === order?.buyer && store !== order?.store)?.store;
  const { variant } = await stockOf(page, 0);
  const occasion = { store: annex ?? 0, variant, user: null, created_at: new Date(page.backend.clock()).toISOString() };
  receive(data, { ...occasion, reason_code: 'restocked' }, 2, { source_type: 'supply', cost_price: 100 });
  const { id, ...values } = order as NonNullable<typeof order>;
  const { id: _, ...goods } = line as NonNullable<typeof line>;
  const next = data.purchaseOrders.insert({ ...values, reference: 'PO-ANNEX', store: annex ?? 0 });
  data.purchaseOrderLines.insert({ ...goods, order: next.id });
  await act(async () => router.setParams({ poId: String(next.id) }));
  await page.see(/PO-ANNEX/);
  await page.type(`Receive qty of ${line?.title}`, '2');
  await page.receive();
  await page.see(/^Entered since yesterday: [^:]*: Restocked, \+2 units/);
});

test('damaged goods that were sold on as used are not told as goods that came in', async () => {
  const page = await open();
  const { stock, batch_id } = await stockOf(page, 0);
  await sendElsewhere(page.backend, `${stock}adjust/`, {
    reason_code: 'damaged',
    mode: 'delta',
    quantity: 1,
    batch_id,
  });
  await sendElsewhere(page.backend, `${stock}restore/`, { pool: 'damaged', quantity: 1, condition: 'used', price: 5 });
  await page.enter(2);
  await page.receive();
  await page.see('Received');
});

test('what a colleague enters by hand while the question stands is asked about, too', async () => {
  const page = await open();
  await restock(page, 0, 1);
  await page.enter(2);
  await page.receive();
  await page.see(/^Entered since yesterday: [^:]*: Restocked, \+1 unit /);
  // The phone lies on the counter meanwhile.
  await restock(page, 0, 2);
  await page.press('Receive mine too');
  await page.see(/^Some of these were received meanwhile/);
  expect(page.came()[0]).toBe(0);
  await page.receive();
  await page.see(/^Entered since yesterday: [^:]*: Restocked, \+2 units/);
});

test('goods that a colleague has entered by hand and taken off again are not told as if they were there', async () => {
  const page = await open();
  const { stock, batch_id } = await restock(page, 0, 2);
  const mistake = { reason_code: 'other', reason_text: 'Entered by mistake', direction: 'decrease' };
  await sendElsewhere(page.backend, `${stock}adjust/`, { ...mistake, mode: 'delta', quantity: 2, batch_id });
  await page.enter(2);
  await page.receive();
  await page.see(/^Entered since yesterday: .*Other, -2 units, Entered by mistake.*Restocked, \+2 units/s);
  await page.press('Receive mine too');
  await page.see('Received');
});

test('who receives goods while a colleague enters the same by hand is told of theirs', async () => {
  const page = await open();
  const arrive = page.holdCall({ method: 'POST', path: '/**/receive/' });
  await page.enter(2);
  await page.receive();
  await waitFor(() => expect(page.asked().join()).toMatch(/receive/));
  await restock(page, 0, 2);
  arrive();
  await page.see(/Restocked, \+2 units.*One of these is yours/s);
});

test('on a line too slow to ask first, a carton that was entered by hand is told afterwards', async () => {
  const page = await open();
  await restock(page, 0, 3);
  page.backend.setFaults([{ method: 'GET', path: '/**/history/', delayMs: 3200 }]);
  await page.enter(2);
  await page.receive();
  await page.see(/2 received.*Restocked, \+3 units.*One of these is yours/s);
  expect(page.came()[0]).toBe(2);
});

test('a count that found fewer is asked about: what stood there unopened may be in it', async () => {
  const page = await open();
  const { variant } = await stockOf(page, 0);
  const occasion = { store: 101, variant, user: null, created_at: new Date(page.backend.clock()).toISOString() };
  book(page.backend.data, { ...occasion, reason_code: 'recount' }, '', null, { on_hand: -3 });
  await page.enter(2);
  await page.receive();
  await page.see(/^Entered since yesterday: [^:]*: Recount, -3 units/);
});

test('who receives two cartons one after the other on a weak line is not told of the second one', async () => {
  const page = await open();
  const arrive = page.holdCall({ method: 'POST', path: '/**/receive/' });
  await page.enter(2);
  await page.receive();
  await waitFor(() => expect(page.asked().join()).toMatch(/receive/));
  let answer = () => {};
  const until = new Promise<void>((resolve) => {
    answer = resolve;
  });
  page.backend.setFaults([{ method: 'GET', path: '/**/history/', times: 1, until }]);
  arrive();
  await page.see('Received');
  await page.enter(1);
  const reply = page.holdReplies('/receive/');
  await page.receive();
  await waitFor(() => expect(page.came()[0]).toBe(3));
  answer();
  await passReadingMoment();
  expect(screen.queryByText(/One of these is yours/)).toBeNull();
  reply();
});
