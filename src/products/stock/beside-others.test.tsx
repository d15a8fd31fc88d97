import { act, renderHook, screen, waitFor } from '@testing-library/react-native';
import { Alert } from 'react-native';
import { VariantDetailsPage } from '@/products/details/variant-details-page';
import type { InventoryRow, StockHistoryEvent } from '@/records/variant';
import { createBackend, openPage } from '@/testing/open-page';
import { book } from '../../../dev-backend/inventory/booking';
import type { Change } from '../../../dev-backend/inventory/rows';
import { stockOf } from '../../../dev-backend/inventory/stock';
import { sendElsewhere } from '../../../dev-backend/testing';
import { movesInSight } from './others-moves';
import { useSeenCount } from './use-seen-count';

const MAIN = 101;
/** 20 are on hand, all of one batch. */
const VARIANT = 30_007;
const DAY_MS = 86_400_000;

/** The page of the variant, to which something has happened some days ago. */
async function open(earlier: Change = {}) {
  const backend = createBackend();
  const { data } = backend;
  const [batch] = data.batches.where('variant', VARIANT);
  const move = (change: Change, reason_code: string, daysAgo = 0) => {
    const created_at = new Date(backend.clock() - daysAgo * DAY_MS).toISOString();
    const occasion = { store: MAIN, variant: VARIANT, user: null, created_at, reason_code };
    book(data, occasion, reason_code, batch?.id ?? null, change);
  };
  move(earlier, 'other', 3);
  const page = await openPage(VariantDetailsPage, { as: 'manager', backend, params: { variantId: VARIANT } });
  const { press, see, type } = page;
  const stock = () => stockOf(data, MAIN, VARIANT);

  return {
    ...page,
    move,
    stock,
    /** The next change never arrives. */
    async loseRequest() {
      backend.setFaults([{ method: 'POST', path: '/**', drop: 'request', times: 1 }]);
      await press('Apply');
      await see(/^No answer came/);
    },
    /** Anew, whatever the window still holds of the last one. */
    async enterCount(units: string) {
      await press('Adjust Stock');
      await see(new RegExp(`today there are ${stock().on_hand}\\.`));
      await type(/^Set quantity to/, '');
      await type(/^Set quantity to/, units);
    },
    async chooseUsed() {
      await press('Restore Lost or Damaged Stock');
      await press(/^Restore as/);
      await press('Used');
    },
    async enterOne() {
      await press('Restore Lost or Damaged Stock');
      await type('Quantity', '1');
    },
    async enterOneFor(price: string) {
      await type('Quantity', '1');
      await type('Used price', price);
    },
    price: () => data.variants.get(VARIANT)?.price,
    receiveElsewhere(quantity: number, cost_price = data.variants.get(VARIANT)?.price.cost) {
      const path = `/products/${data.variants.get(VARIANT)?.product}/variants/${VARIANT}/inventory/restock/`;
      const batch_number = `BN-${quantity}`;
      return sendElsewhere(backend, path, {
        reason_code: 'restocked',
        quantity,
        cost_price,
        batch_number,
        note: '',
      });
    },
  };
}

test.each([
  // Another count after a lost one: "What was sent before this may have been done. Check that before you send this as well."
  ['18', 'Send this too'],
  // The same count, entered anew: "Is this another one?"
  ['17', 'The same one'],
  ['17', 'Another one'],
])('what is sold while a count is asked about is not put back: %s, %s', async (second, answer) => {
  const { press, see, move, stock, loseRequest, enterCount } = await open();
  await enterCount('17');
  await loseRequest();
  await press('Close');
  await enterCount(second);
  await press('Apply');
  await see(answer);
  // Whoever is asked looks at the shelf first. Meanwhile the till sells five.
  move({ on_hand: -5 }, 'sale');
  await press(answer);
  await see(/^There are 15 now/);
  expect(stock().on_hand).toBe(15);
});

test.each<[string, Change, string, RegExp]>([
  ['a customer has brought one back', { damaged: 1 }, 'returned', /^Entered meanwhile: Returned, 1 unit/i],
  [
    'a count has found more, though not this one',
    { on_hand: 2 },
    'recount',
    /^Entered meanwhile: Recount, \+2 units.*or have it counted again afterwards\.$/,
  ],
])('what may be in a colleague’s entry is asked about before it is entered as damaged: %s', async (_, ...rest) => {
  const [change, reason, told] = rest;
  const { press, type, see, move, stock } = await open();
  for (const button of ['Adjust Stock', /^Adjustment reason/, 'Damaged']) await press(button);
  await type('Quantity', '1');
  move(change, reason);
  const before = stock().on_hand;
  await press('Apply');
  await see(told);
  await press('Cancel');
  expect(stock().on_hand).toBe(before);
});

test('goods that had gone before a count, and are entered after it, are asked about, though the count was there', async () => {
  const { press, type, see, move, stock } = await open();
  // Five had gone, and two more have turned up.
  move({ on_hand: -3 }, 'recount');
  await press(/^Transfer Stock/);
  await type('Quantity', '5');
  await see(/^Recount, -3 units/);
  await press('Transfer');
  await see(/^Entered since yesterday: Recount, -3 units.*or have it counted again afterwards\.$/);
  await press('Cancel');
  expect(stock().on_hand).toBe(17);
});

test('whoever enters a loss or a count reads what to do about goods that are kept for customers or on their way', async () => {
  const { press, type, see } = await open({ reserved: 2 });
  for (const button of ['Adjust Stock', /^Adjustment reason/, 'Damaged']) await press(button);
  await see(/^2 more kept for customers: what is lost of those, enter once they have got others\.$/);
  for (const button of [/^Adjustment reason/, 'Lost']) await press(button);
  await see(/^2 more kept for customers.* Leave out what is still on its way here/);
  for (const button of [/^Adjustment reason/, 'Recount']) await press(button);
  await type(/^Set quantity to/, '3');
  await see(/with the 2 that customers have reserved.* Count in what is still on its way here/);
});

test('whoever has counted one more than there were is not asked about that before a parcel goes', async () => {
  const { press, type, see, move, stock } = await open();
  move({ on_hand: 1 }, 'recount');
  await press(/^Transfer Stock/);
  await type('Quantity', '5');
  await press('Transfer');
  await see('Stock transferred successfully');
  expect(stock().on_hand).toBe(16);
});

test('goods that a customer has brought back meanwhile are asked about before they are received by hand', async () => {
  const { press, type, see, move, stock } = await open();
  await press('Receive stock');
  await type('Stock quantity', '1');
  move({ on_hand: 1 }, 'returned');
  await press('Apply');
  await see(/^Entered meanwhile: Returned, \+1 unit/i);
  await press('Cancel');
  expect(stock().on_hand).toBe(21);
});

test('a parcel of twelve is not asked about because a customer has brought one back meanwhile', async () => {
  const { press, type, move, stock } = await open();
  await press('Receive stock');
  await type('Stock quantity', '12');
  move({ on_hand: 1 }, 'returned');
  await press('Apply');
  await waitFor(() => expect(stock().on_hand).toBe(33));
});

test.each([
  ['one is missing there, too', 2, 0, '17'],
  ['a colleague has set them apart during the count', 0, 2, '18'],
])(
  'goods that customers have reserved do not go because only the shelf was counted: %s',
  async (_, before, during, shelf) => {
    const { press, see, move, stock, enterCount } = await open({ reserved: before });
    await enterCount(shelf);
    move({ reserved: during }, 'sale');
    await press('Apply');
    await see('Did you count the reserved ones?');
    await press('No');
    expect(stock().on_hand).toBe(20);
  },
);

test('a lost count of what had run out, entered anew, does not swallow a delivery, which is told but once', async () => {
  const { press, see, type, move, stock, loseRequest, enterCount } = await open({ on_hand: -20 });
  await enterCount('12');
  await loseRequest();
  await press('Close');
  move({ on_hand: 5 }, 'restocked');
  await enterCount('12');
  await press('Apply');
  await see(/^There are 5 now, no longer 0/);
  expect(stock().on_hand).toBe(5);
  // They count anew, and correct it.
  await type(/^Set quantity to/, '');
  await type(/^Set quantity to/, '17');
  await press('Apply');
  await press('Send this too');
  await see('Inventory updated successfully');
  expect(stock().on_hand).toBe(17);
});

test.each([true, false])(
  'after a lost answer, another delivery that a colleague has just entered is still asked about, window closed: %s',
  async (isClosed) => {
    const { press, see, type, stock, loseRequest, receiveElsewhere } = await open();
    await press('Receive stock');
    await type('Stock quantity', '40');
    await loseRequest();
    if (isClosed) {
      await press('Close');
      await press('Receive stock');
    }
    // The second one: a colleague enters it while the window is open.
    await type('Stock quantity', '25');
    await receiveElsewhere(25);
    await press('Apply');
    // It is among what is there by now: the user needs no second one.
    await see(/\+25 units/);
    await press('Cancel');
    expect(stock().on_hand).toBe(45);
  },
);

test.each([
  ['one is missing', '18'],
  ['one more is found', '21'],
])('who counts one parcel right after receiving another is asked on a slow line, too: %s', async (_, count) => {
  const { press, type, see, stock, holdReplies } = await open();
  await press('Receive stock');
  await type('Stock quantity', '12');
  holdReplies(`/stores/${MAIN}/variants/${VARIANT}/store-detail/`);
  await press('Apply');
  await see('Inventory updated successfully');
  await press('Adjust Stock');
  await see(/today there are 32/);
  await press(/^Target batch/);
  await press(/Available: 20$/);
  await type(/^Set quantity to/, count);
  await press('Apply');
  await see('Did you count all batches?');
  expect(stock().on_hand).toBe(32);
});

test('of two deliveries that came in one moment, each may be of either batch', async () => {
  const { backend, press, see, type, receiveElsewhere } = await open();
  await press('Receive stock');
  await type('Stock quantity', '12');
  await type(/^Batch number/, 'LOT-A');
  backend.setFaults([{ method: 'POST', path: '/**', drop: 'reply', times: 1 }]);
  await press('Apply');
  await see(/^No answer came/);
  await receiveElsewhere(12);
  await type('Stock quantity', '11');
  await press('Apply');
  await see(/batch (LOT-A|BN-12) or batch (LOT-A|BN-12)/);
});

test('a delivery that a colleague enters while another one is asked about is not booked twice', async () => {
  const { press, see, type, stock, receiveElsewhere } = await open();
  await press('Receive stock');
  await type('Stock quantity', '40');
  await receiveElsewhere(12);
  await press('Apply');
  await see(/^Entered meanwhile: .*\+12 units/);
  // Whoever is asked looks at the boxes first. Meanwhile the colleague enters the 40 as well.
  await receiveElsewhere(40);
  await press('Send mine too');
  await see(/^Entered meanwhile: .*\+40 units/);
  expect(stock().on_hand).toBe(72);
  // Whoever has read of them for some seconds isn't told of them once more.
  const now = Date.now;
  jest.spyOn(Date, 'now').mockImplementation(() => now() + 5000);
  await press('Send mine too');
  await waitFor(() => expect(stock().on_hand).toBe(112));
  await see('Inventory updated successfully');
  jest.restoreAllMocks();
  expect(screen.queryByText('Entered meanwhile')).toBeNull();
});

const settle = (ms = 700) => act(() => new Promise<void>((resolve) => setTimeout(resolve, ms)));

test.each(['there', 'lost'])(
  'who enters the same box in the same moment as a colleague is told of theirs, on a fast line too; the look at it: %s',
  async (look) => {
    const { backend, holdCall, press, see, type, receiveElsewhere } = await open();
    await press('Receive stock');
    await type('Stock quantity', '12');
    const arrive = holdCall({ method: 'POST', path: '/**/restock/' });
    await press('Apply');
    await receiveElsewhere(12);
    if (look === 'lost') backend.setFaults([{ method: 'GET', path: '/**/history/', drop: 'reply', times: 1 }]);
    arrive();
    await see(/^Aso oke headwrap, Restocked, \+12 units/);
  },
);

test('who receives two boxes, one right after the other, is not told of the second one', async () => {
  const { backend, holdCall, press, see, type, stock } = await open();
  await press('Receive stock');
  await type('Stock quantity', '12');
  const arrive = holdCall({ method: 'POST', path: '/**/restock/' });
  await press('Apply');
  await settle();
  let answer = () => {};
  const until = new Promise<void>((resolve) => {
    answer = resolve;
  });
  backend.setFaults([{ method: 'GET', path: '/**/history/', times: 1, until }]);
  arrive();
  await see('Inventory updated successfully');
  await press('Receive stock');
  await settle();
  await type('Stock quantity', '8');
  await press('Apply');
  await waitFor(() => expect(stock().on_hand).toBe(40));
  answer();
  await settle();
  expect(screen.queryByText('Entered meanwhile')).toBeNull();
});

test('what never came, and is entered again after the next box, is not told as a colleague’s', async () => {
  const { press, see, type, stock, loseRequest } = await open();
  const enter = async (units: string) => {
    await press('Receive stock');
    await see('Stock source');
    await type('Stock quantity', units);
  };
  await enter('40');
  await loseRequest();
  await press('Close');
  await enter('25');
  await press('Apply');
  await press('Send this too');
  await see('Inventory updated successfully');
  await settle();
  await enter('40');
  await press('Apply');
  await press('The same one');
  await waitFor(() => expect(stock().on_hand).toBe(85));
  await settle();
  expect(screen.queryByText('Entered meanwhile')).toBeNull();
});

test('a loss of two batches is one entry, though each has its own time', async () => {
  const told = jest.spyOn(Alert, 'alert');
  const loss = (id: number, time: string) =>
    ({
      id,
      event_type: 'lost',
      qty_delta_on_hand: -2,
      created_at: `2026-01-05T10:00:00.${time}Z`,
    }) as StockHistoryEvent;
  let moves: StockHistoryEvent[] = [];
  const read = () => Promise.resolve(moves);
  const sight = movesInSight(read(), read)()(-4, jest.fn());
  await sight.read();
  const parts = [loss(2, '104'), loss(1, '101')];
  // A colleague's, all in one moment.
  moves = [3, 2, 1].map((id) => loss(id, '104'));
  await sight.tellOthers(false);
  expect(told).toHaveBeenCalledTimes(1);
  moves = parts;
  await sight.tellOthers(false);
  expect(told).toHaveBeenCalledTimes(1);
});

test('a change is told once, also where a unit is sold between two presses after a lost count', async () => {
  // The last count rested on 12 and got no answer; the page shows 10 by now.
  const { result } = await renderHook(() => useSeenCount(10, '8', false, true));
  const press = (quantity: number) => act(async () => result.current.changeOf({ quantity } as InventoryRow, true, 12));
  expect(await press(10)).toMatch(/^There are 10 now, no longer 12 as at your last count/);
  expect(await press(9)).toMatch(/^There are 9 now, no longer 10\./);
  expect(await press(9)).toBeUndefined();
});

test.each([
  ['damaged', 'used', /^Entered meanwhile: /],
  ['lost', 'used', /^There are 2 lost units now/],
  ['lost', 'new', /^There are 2 lost units now/],
] as const)(
  'what a colleague has restored as used is not restored again unasked: %s, as %s',
  async (pool, as, told) => {
    const { press, see, stock, chooseUsed, enterOne, enterOneFor, backend } = await open({ on_hand: -3, [pool]: 3 });
    if (as === 'used') {
      await chooseUsed();
      await enterOneFor('5000');
    } else await enterOne();
    // The unit that lay behind the shelf: a colleague has found it too, and enters it.
    const path = `/stores/${MAIN}/inventory/variants/${VARIANT}/restore/`;
    await sendElsewhere(backend, path, { pool, quantity: 1, condition: 'used', price: 5000 });
    await press('Apply');
    await see(told);
    expect(stock()[pool]).toBe(2);
  },
);

test('whoever restores one found unit after the other is not told of a change that is their own', async () => {
  const { press, see, holdReplies, stock, chooseUsed, enterOneFor } = await open({ on_hand: -3, lost: 3 });
  await chooseUsed();
  await enterOneFor('5000');
  const load = holdReplies(`/stores/${MAIN}/variants/${VARIANT}/store-detail/`);
  await press('Apply');
  await see(/^Created used variant/);
  await chooseUsed();
  load();
  // They read how many there are before they enter anything.
  await see(/Lost: 2/);
  await enterOneFor('4000');
  await press('Apply');
  await waitFor(() => expect(stock().lost).toBe(1));
});

test('nor one who restores the next one as new before the page was loaded anew', async () => {
  const { press, see, enterOne, holdReplies, stock } = await open({ on_hand: -3, lost: 3 });
  await enterOne();
  holdReplies(`/stores/${MAIN}/variants/${VARIANT}/store-detail/`);
  await press('Apply');
  await see(/^Returned units/);
  await enterOne();
  await press('Apply');
  await waitFor(() => expect(stock().lost).toBe(1));
});

test.each([false, true])(
  'the window of prices shows what a colleague has set since, after a lost answer: %s',
  async (isLost) => {
    const backend = createBackend();
    const { variants } = backend.data;
    variants.update(VARIANT, { price: { cost: 10, initial: 90, final: 30 } });
    const page = await openPage(VariantDetailsPage, { as: 'manager', backend, params: { variantId: VARIANT } });
    if (isLost) {
      await page.press('Edit Price');
      await page.type('Final price', '40');
      backend.setFaults([{ method: 'POST', path: '/**/price/', drop: 'request', times: 1 }]);
      await page.press('Save');
      await page.see(/^No answer came/);
    }
    variants.update(VARIANT, { price: { cost: 10, initial: 90, final: 55 } });
    await page.press('Edit Price');
    // The page beneath shows it.
    await page.see('₦55');
    await screen.findByDisplayValue('55');
  },
);

test('two equal cartons stand in the list as two, once a third one has come', async () => {
  const { press, see, receiveElsewhere } = await open();
  const entries = () => screen.queryAllByText(/^Restocked, \+/).map(({ props }) => /\d+/.exec(props.children)?.[0]);
  for (const [units, listed] of [
    [5, ['5']],
    [5, ['5', '5']],
    [4, ['4', '5', '5']],
  ] as const) {
    await receiveElsewhere(units);
    await press('Receive stock');
    await waitFor(() => expect(entries()).toEqual(listed));
    await press('Close');
  }
  await see('Receive stock');
});

test('whoever is told to check whether a delivery came finds it in the list', async () => {
  const { backend, press, see, type } = await open();
  await press('Receive stock');
  await type('Stock quantity', '6');
  backend.setFaults([{ method: 'POST', path: '/**', drop: 'reply', times: 1 }]);
  await press('Apply');
  await see(/^No answer came/);
  await see(/^Restocked, \+6 units/);
});

test('what is sold while somebody counts is not put back, though the page shows it before they type', async () => {
  const { device, press, see, type, move, stock } = await open();
  await press('Adjust Stock');
  await see(/today there are 20\./);
  await settle(3200);
  move({ on_hand: -2 }, 'sale');
  // The phone was put away meanwhile.
  await act(async () => device.online(false));
  await act(async () => device.online(true));
  await see(/today there are 18\./);
  await type(/^Set quantity to/, '19');
  await press('Apply');
  await see(/^There are 18 now, no longer 20/);
  expect(stock().on_hand).toBe(18);
});

test('after a lost answer for one found unit, the next one can be restored, too', async () => {
  const { backend, press, see, enterOne, stock } = await open({ on_hand: -3, lost: 3 });
  await enterOne();
  backend.setFaults([{ method: 'POST', path: '/**', drop: 'reply', times: 1 }]);
  await press('Apply');
  await see(/^No answer came/);
  await press('Apply');
  await see(/^There are 2 lost units now/);
  await press('Apply');
  await press('The same one');
  await see(/^Returned units/);
  await settle();
  await enterOne();
  await press('Apply');
  await waitFor(() => expect(stock().lost).toBe(1));
});

test('after a lost answer and some boxes of colleagues, the box that one of them has just entered is still asked about', async () => {
  const { backend, press, see, type, stock, receiveElsewhere } = await open();
  await press('Receive stock');
  await type('Stock quantity', '40');
  backend.setFaults([{ method: 'POST', path: '/**', drop: 'reply', times: 1 }]);
  await press('Apply');
  await see(/^Restocked, \+40 units/);
  await press('Close');
  // Each in its own moment.
  for (const units of [5, 6, 7]) await receiveElsewhere(units).then(() => settle(20));
  await press('Receive stock');
  await see(/^Restocked, \+7 units/);
  await type('Stock quantity', '12');
  // A colleague unpacks the same box, and counts 11. A question shows but the first three.
  await receiveElsewhere(11);
  const before = stock().on_hand;
  await press('Apply');
  await see(/^Entered meanwhile: Restocked, \+11 units/);
  expect(stock().on_hand).toBe(before);
});

test.each([
  ['17', 4, /Before your count arrived, there were 24, no longer 20\. It has replaced that\.$/],
  // It changes nothing any more.
  ['18', -2, /Before your count arrived, there were 18, no longer 20\./],
  ['17', 0, undefined],
])('of %s counted while %i units came on another phone, their user reads', async (count, units, told) => {
  const { press, see, stock, holdCall, enterCount, asked, move } = await open();
  await enterCount(count);
  const arrive = holdCall({ method: 'POST', path: '/**/adjust/' });
  await press('Apply');
  await waitFor(() => expect(asked().join()).toMatch(/adjust/));
  if (units) move({ on_hand: units }, units > 0 ? 'restocked' : 'sale');
  arrive();
  await see('Inventory updated successfully');
  expect(stock().on_hand).toBe(Number(count));
  if (told) await see(told);
  else await settle();
  expect(screen.queryAllByText(/^.*Before your count arrived/)).toHaveLength(told ? 1 : 0);
});

test.each([
  ['count', '17', /Before your count arrived, there were 24, no longer 20/],
  ['delivery', '4', /Restocked, \+4 units .*One of these is yours/s],
])('whoever reads that their %s is booked has read before what others entered meanwhile', async (what, units, told) => {
  const { press, see, type, holdCall, enterCount, asked, move } = await open();
  if (what === 'count') await enterCount(units);
  else {
    await press('Receive stock');
    await type('Stock quantity', units);
  }
  const arrive = holdCall({ method: 'POST', path: '/**' });
  await press('Apply');
  await waitFor(() => expect(asked().at(-1)).toMatch(/^POST/));
  move({ on_hand: 4 }, 'restocked');
  const look = holdCall({ method: 'GET', path: '/**/history/' });
  arrive();
  await settle(300);
  expect(screen.queryByText('Inventory updated successfully')).toBeNull();
  look();
  await see(told);
  await see('Inventory updated successfully');
});

test.each(['reply', 'request'] as const)(
  'after a lost %s, a count that has replaced others’ goods says so',
  async (drop) => {
    const { press, see, holdCall, enterCount, asked, move } = await open();
    await enterCount('17');
    const arrive = holdCall({ method: 'POST', path: '/**/adjust/', drop });
    await press('Apply');
    await waitFor(() => expect(asked().join()).toMatch(/adjust/));
    move({ on_hand: 4 }, 'restocked');
    arrive();
    await see(/^No answer came/);
    if (drop === 'reply') await see(/Before your count arrived, there were 24, no longer 20/);
    else await settle();
    expect(screen.queryAllByText(/^.*Before your count arrived/)).toHaveLength(drop === 'reply' ? 1 : 0);
  },
);

test('a count that never arrived is not taken for what was sold since', async () => {
  const { enterCount, loseRequest, move, press, see } = await open();
  await enterCount('19');
  await loseRequest();
  move({ on_hand: -1 }, 'sale');
  await press('Apply');
  await see(/^There are 19 now, no longer 20\. Your last try has not arrived\./);
});

test('whoever counts again right away is not told of their own count', async () => {
  const { press, see, stock, holdReplies, enterCount, type } = await open();
  await enterCount('17');
  holdReplies(`/stores/${MAIN}/variants/${VARIANT}/store-detail/`);
  await press('Apply');
  await see('Inventory updated successfully');
  await press('Adjust Stock');
  await type(/^Set quantity to/, '18');
  await press('Apply');
  await waitFor(() => expect(stock().on_hand).toBe(18));
});

test('a found unit that a colleague has sold on as used while the window stood open is not restored once more', async () => {
  const { backend, device, press, see, type, stock } = await open({ on_hand: -3, lost: 3 });
  await press('Restore Lost or Damaged Stock');
  await see(/Lost: 3/);
  await settle(3200);
  const path = `/stores/${MAIN}/inventory/variants/${VARIANT}/restore/`;
  await sendElsewhere(backend, path, { pool: 'lost', quantity: 1, condition: 'used', price: 5000 });
  await act(async () => device.online(false));
  await act(async () => device.online(true));
  await see(/Lost: 2/);
  await type('Quantity', '1');
  await press('Apply');
  await see(/^There are 2 lost units now, no longer 3/);
  expect(stock().lost).toBe(2);
});

const told = (text: RegExp) => screen.queryAllByText(text).map(({ props }) => String(props.children));

test('whoever counts the larger of two batches alone is asked, too, before the other one goes', async () => {
  const { press, type, see, stock } = await open();
  await press('Receive stock');
  await type('Stock quantity', '3');
  await press('Apply');
  await waitFor(() => expect(stock().on_hand).toBe(23));
  await press('Adjust Stock');
  await press(/^Target batch/);
  await press(/Available: 20$/);
  // One is missing of this batch.
  await type(/^Set quantity to/, '19');
  await press('Apply');
  await see('Did you count all batches?');
  expect(stock().on_hand).toBe(23);
});

test.each([
  ['writes off what is broken', ['Adjust Stock', /^Adjustment reason/, 'Damaged'], 'Quantity', '17'],
  ['receives a carton', ['Receive stock'], 'Stock quantity', '18'],
  ['restores what was found', ['Restore Lost or Damaged Stock'], 'Quantity', '20'],
])('whoever %s and then counts is not told of their own entry', async (_what, way, box, count) => {
  const { press, type, see, stock, holdReplies } = await open({ on_hand: -3, lost: 3 });
  for (const step of way) await press(step);
  await type(box, '2');
  holdReplies(`/stores/${MAIN}/variants/${VARIANT}/store-detail/`);
  await press('Apply');
  await see(/^Inventory updated successfully|^Returned units/);
  await press('Adjust Stock');
  if (box === 'Stock quantity') {
    await press(/^Target batch/);
    await press(/Available: 17$/);
  }
  await type(/^Set quantity to/, count);
  await press('Apply');
  await waitFor(() => expect([stock().on_hand, told(/^There are/)]).toEqual([Number(count), []]));
});

test('after a lost answer for a found unit, the next one is restored without a word of units that nobody took', async () => {
  const { backend, press, type, see, stock, holdReplies } = await open({ on_hand: -3, lost: 3 });
  await press('Restore Lost or Damaged Stock');
  await type('Quantity', '1');
  backend.setFaults([{ method: 'POST', path: '/**', drop: 'reply', times: 1 }]);
  await press('Apply');
  await see(/^No answer came/);
  await press('Apply');
  await see(/^There are 2 lost units now/);
  await see(/Lost: 2/);
  holdReplies(`/stores/${MAIN}/variants/${VARIANT}/store-detail/`);
  await press('Apply');
  await press('The same one');
  await see(/^Returned units/);
  await press('Restore Lost or Damaged Stock');
  await see(/Lost: \d/);
  expect([stock().lost, told(/Lost: \d/)]).toEqual([2, ['Damaged: 0  ·  Lost: 2']]);
});

test('a count that arrives only when it is sent again says, too, what it has replaced', async () => {
  const { press, see, stock, holdCall, enterCount, asked, move, loseRequest } = await open();
  await enterCount('17');
  await loseRequest();
  const arrive = holdCall({ method: 'POST', path: '/**/adjust/' });
  const before = asked().length;
  await press('Apply');
  await waitFor(() => expect(asked().slice(before).join()).toMatch(/adjust/));
  move({ on_hand: 4 }, 'restocked');
  arrive();
  await see(/Before your count arrived, there were 24, no longer 20/);
  expect(stock().on_hand).toBe(17);
});

test.each([
  ['leaves it as it stands', undefined, 5000],
  ['has paid the old one', '4500', 4500],
])('a new cost that a colleague has paid meanwhile is seen before goods come in at the old one: %s', async (...row) => {
  const [, typed, cost] = row;
  const { press, type, see, price, receiveElsewhere } = await open();
  await press('Receive stock');
  await type('Stock quantity', '12');
  await receiveElsewhere(30, 5000);
  await press('Apply');
  await see(/^These cost .*5,000.* by now, no longer .*4,500/);
  if (typed) await type('Cost price', typed);
  await press('Apply');
  await press('Send mine too');
  await see('Inventory updated successfully');
  expect(price()?.cost).toBe(cost);
});

test.each([
  ['Damaged', /^Damaged: 3 /],
  ['Lost', /Lost: 3$/],
])('what was entered by mistake can be taken back at once, however slow the line: %s', async (reason, told) => {
  const { press, type, see, stock, holdReplies } = await open();
  for (const button of ['Adjust Stock', /^Adjustment reason/, reason]) await press(button);
  await type('Quantity', '3');
  holdReplies(`/stores/${MAIN}/variants/${VARIANT}/store-detail/`);
  await press('Apply');
  await see('Inventory updated successfully');
  await press('Restore Lost or Damaged Stock');
  await see(told);
  await type('Quantity', '3');
  await press('Apply');
  await see('Returned units to sellable stock');
  expect(stock()).toMatchObject({ on_hand: 20, damaged: 0, lost: 0 });
});

test('whoever counts right after a transfer is told what that has left, however slow the line', async () => {
  const { press, type, see, stock, holdReplies } = await open();
  await press(/^Transfer Stock/);
  await type('Quantity', '5');
  holdReplies(`/stores/${MAIN}/variants/${VARIANT}/store-detail/`);
  await press('Transfer');
  await see('Stock transferred successfully');
  await press('Adjust Stock');
  await see(/today there are 15\./);
  await type(/^Set quantity to/, '14');
  await press('Apply');
  await see('Inventory updated successfully');
  expect(stock().on_hand).toBe(14);
});

test('what was booked counts once on the page, also where that was loaded anew before others’ moves were read', async () => {
  const { press, see, type, holdCall, holdReplies } = await open();
  await press('Receive stock');
  await type('Stock quantity', '12');
  await settle();
  const arrive = holdCall({ method: 'POST', path: '/**/restock/' });
  await press('Apply');
  await settle();
  const look = holdCall({ method: 'GET', path: '/**/history/' });
  arrive();
  await settle();
  await press('Close');
  await press('Adjust Stock');
  await see(/today there are 32\./);
  holdReplies(`/stores/${MAIN}/variants/${VARIANT}/store-detail/`);
  look();
  await settle(1500);
  await see(/today there are 32\./);
});

test('who has said that theirs comes on top of a count is not asked about that count again', async () => {
  const { press, see, type, stock, move } = await open();
  move({ on_hand: -3 }, 'recount');
  const send = async (units: string) => {
    await press(/^Transfer Stock/);
    await type('Quantity', units);
    await settle();
    await press('Transfer');
  };
  await send('5');
  await press('Send mine too');
  await see('Stock transferred successfully');
  await settle();
  await send('3');
  await settle();
  expect(screen.queryByText(/^Entered since yesterday/)).toBeNull();
  await waitFor(() => expect(stock().on_hand).toBe(9));
});

test('a new cost is told once, though the page can’t be loaded anew', async () => {
  const { backend, press, see, type, stock, receiveElsewhere } = await open();
  await press('Receive stock');
  await type('Stock quantity', '12');
  await receiveElsewhere(30, 5000);
  backend.setFaults([{ method: 'GET', path: '/**/store-detail/', drop: 'request' }]);
  await press('Apply');
  await see(/^These cost .*5,000.* by now, no longer .*4,500/);
  await press('Apply');
  await press('Send mine too');
  await waitFor(() => expect(stock().on_hand).toBe(62));
});

test('whoever receives goods, but sees no stock, can’t be told of others’ entries, and reads so beforehand', async () => {
  const backend = createBackend();
  const role = backend.data.roles.find(({ name }) => name === 'admin');
  if (role) role.permissions = role.permissions.filter((code) => code !== 'inventory.view');
  const { press, see } = await openPage(VariantDetailsPage, { as: 'manager', backend, params: { variantId: VARIANT } });
  await press('Receive stock');
  await see(/^You don’t see your colleagues’ entries: agree with them/);
});
