/*
 * Checks that bookOnce sends one booking under one key, whoever repeats it and however the first
 * try ended. Many tests send through deliver, which fakes an outcome and returns the key and body
 * that went out; comparing keys shows whether a repeat counted as the same booking. The helper
 * answer plays the user when a question comes up. The signed-in user, the clock and the device's
 * store are shared, so they are reset around each test.
 */
import * as alerts from '@/core/alerts/alert-bridge';
import * as lock from '@/core/lock/app-locked';
import { ApiError, failureText, UnsentError } from '@/core/requests/api-error';
import { leaveSession } from '@/core/requests/session';
import { saveCachedUser } from '@/core/session/cached-user';
import { removeStorageByPattern } from '@/core/storage/storage';
import * as activity from '@/device/app-activity';
import { keyValueStore } from '@/device/key-value-store';
import { askWhile } from '@/old/ask-here';
import { bookOnce } from '@/old/book-once';
import { findUntold, openTry, type Source } from '@/old/open-try';
import type { AuthUser } from '@/records/user';

/**
 * Replaces the cached user, which is how the tests hand the phone to somebody else.
 */
const signIn = (id: number) => saveCachedUser({ id } as AuthUser);
const HOUR = 60 * 60_000;

// A try left open by an earlier test could bring up questions in the next one. The sign-in comes
// after the wipe, so that the wipe cannot undo it.
beforeEach(async () => {
  await removeStorageByPattern('*');
  await signIn(1);
});
afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

/**
 * A number is the status that the backend answers with, "lost" is no answer at all, and "done" is
 * success.
 */
type Outcome = number | 'lost' | 'done';
type Delivery = Partial<Source> & { what?: unknown; thing?: string; body?: object; about?: string };

/**
 * Joins all stored values, so a test can look for a booking key or a name anywhere on the device.
 */
const onDevice = async () => (await Promise.all((await keyValueStore.keys()).map(keyValueStore.get))).join();

/**
 * Its sight check is constantly true, so no question here is put aside.
 */
const ask = askWhile(() => true);
/**
 * One shared entered object: passing it again means the same entry still on the screen, while a
 * new {} means that it was entered anew.
 */
const AS_BEFORE = { form: 'delivery', entered: {}, ask };

/** Sends a delivery that ends like this, and gives the key and the body that went out. */
async function deliver(outcome: Outcome, booking: Delivery = {}) {
  // Stays empty if send is not called. The result is then [], which is how the tests see that
  // nothing went out.
  const sent: [key: string, body: object][] = [];
  const send = async (key: string, body: object) => {
    sent.push([key, body]);
    if (outcome !== 'done') throw new ApiError('It failed.', { status: outcome === 'lost' ? undefined : outcome });
  };
  // A thing such as a cart goes without form and entered unless the test gives them. The failure
  // is swallowed because only what was sent matters here.
  await bookOnce<void, object>({
    what: { units: 5 },
    ...(booking.thing ? { ask } : AS_BEFORE),
    ...booking,
    send,
  } as never).catch(() => undefined);
  return sent[0] ?? [];
}

// Each row gives the first outcome, the later ones, and whether a last send still has the first
// key. Being turned away with 403 leaves an earlier lost try open, but as the very first outcome
// it leaves nothing open.
test.each<[what: string, first: Outcome, then: Outcome[], isSameAfter: boolean]>([
  ['without an answer', 'lost', [], true],
  ['when the backend or a gateway failed', 500, [502, 503, 504], true],
  ['when a gateway gave up waiting', 408, [408], true],
  ['when a later try is turned away', 'lost', [401, 403, 409], true],
  ['not when the first try was turned away', 403, [], false],
  ['not when a try was refused', 'lost', [400], false],
  ['not when it was booked', 'lost', ['done'], false],
])('what is sent again keeps its key: %s', async (_, first, then, isSameAfter) => {
  const [key] = await deliver(first);
  // Each repeat must go out under the first key, also the one whose outcome closes the booking;
  // only the send after that gets a new key.
  for (const outcome of then) expect(await deliver(outcome)).toEqual([key, undefined]);
  expect((await deliver('done'))[0] === key).toBe(isSameAfter);
});

test('a repeat that is turned away gives its reason, and leaves the first try open', async () => {
  await deliver('lost');
  const send = () => Promise.reject(new ApiError('You have left this store.', { status: 403 }));
  const error = await bookOnce({ what: { units: 5 }, ...AS_BEFORE, send }).catch((failed) => failed);
  expect(failureText(error, '')).toMatch(/^You have left this store. Your first try .* may have been done/);
});

test('what could not be sent was not done, unless an earlier try may have been', async () => {
  const send = jest.fn(async (_key: string) => {
    throw new UnsentError();
  });
  await expect(bookOnce({ what: { units: 5 }, ...AS_BEFORE, send })).rejects.toBeInstanceOf(UnsentError);
  const [key] = await deliver('lost');
  // A lone unsent try leaves nothing open, so the delivery after it got a key that this one had
  // not used.
  expect(send).not.toHaveBeenCalledWith(key);
  // The error from send is the same, but now a lost try lies before it: the failure must not claim
  // that nothing was done, and that try stays open.
  await expect(bookOnce({ what: { units: 5 }, ...AS_BEFORE, send })).rejects.not.toBeInstanceOf(UnsentError);
  expect(await deliver('done')).toContain(key);
});

test('what was done is known until its user has read of it: the app may end before that', async () => {
  const deliverBoth = () => Promise.all([deliver('done'), deliver('done', { thing: 'cart 1' })]);
  const [[key], [ofCart]] = await deliverBoth();
  expect(await onDevice()).toContain(key);
  // The first round is over, so the form and the cart both get new keys, and the old one then
  // leaves the device.
  const next = await deliverBoth();
  expect(next.flat()).not.toContain(key);
  expect(next.flat()).not.toContain(ofCart);
  expect(await onDevice()).not.toContain(key);
});

test('an answer that came after its user had signed out was read by nobody', async () => {
  const keys: string[] = [];
  const sell = (leave?: () => void) =>
    bookOnce({
      what: 'a sale',
      form: 'sale',
      entered: {},
      ask,
      send: async (key) => {
        keys.push(key);
        // Ends the session during send, so the success arrives when nobody is signed in to read
        // it.
        leave?.();
      },
    });
  await expect(sell(leaveSession)).rejects.toThrow();
  await signIn(2);
  // The second call of answer replaces the first, so asked notes only what came up for the first
  // of the two sales.
  const asked = answer('The same one');
  await sell();
  answer('Another one');
  await sell();
  expect(asked).toEqual(['Is this another one?']);
  expect(keys[1]).toBe(keys[0]);
  expect(keys[2]).not.toBe(keys[0]);
});

test('a cart that holds the same again is not taken for the one that was sold before its user had read of it', async () => {
  const keys: string[] = [];
  const sell = (leave?: () => void) =>
    bookOnce({
      thing: 'a cart',
      what: 'one dress',
      ask,
      send: async (key) => {
        keys.push(key);
        leave?.();
      },
    });
  await expect(sell(leaveSession)).rejects.toThrow();
  const asked = answer('Another one');
  await sell();
  expect(asked).toEqual(['Is this another one?']);
  expect(keys[1]).not.toBe(keys[0]);
});

test.each([
  ['the app is locked', () => jest.spyOn(lock, 'isAppLocked').mockReturnValue(true)],
  ['it is in the background', () => jest.spyOn(activity, 'currentActivity').mockReturnValue('background')],
  [
    'a question lies before it',
    () => {
      // The stub bridge reports a waiting question. Calling the same function without arguments
      // serves as its restore, so all three covers can be lifted alike.
      alerts.configureAlertBridge({ isOneWaiting: true } as alerts.AlertBridge);
      return { mockRestore: alerts.configureAlertBridge };
    },
  ],
])('an answer is not read while %s, and is from then on', async (_, cover) => {
  jest.useFakeTimers();
  const covered = cover();
  const [key] = await deliver('done');
  // A full minute under cover must not count as reading; once uncovered, 4 seconds are enough.
  await jest.advanceTimersByTimeAsync(60_000);
  expect(await openTry({ what: { units: 5 }, ...AS_BEFORE }).find()).toMatchObject({ key });
  covered.mockRestore();
  expect(await onDevice()).toContain(key);
  await jest.advanceTimersByTimeAsync(4000);
  expect(await onDevice()).not.toContain(key);
});

test('something else in between does not make the first one another', async () => {
  const [key] = await deliver('lost');
  expect(await deliver('lost', { what: { units: 6 }, form: 'another delivery' })).not.toContain(key);
  expect(await deliver('lost')).toContain(key);
});

test('where not all of a body counts, it goes out as it did first', async () => {
  const first = await deliver('lost', { body: { units: 5, batch: 'A' } });
  // Both bodies belong to the same 5 units in what, so the repeat counts as the same one, and
  // batch A goes out again instead of B.
  expect(await deliver('lost', { body: { units: 5, batch: 'B' } })).toEqual(first);
});

test('whoever uses the phone next is asked about the same, and the phone names none of it', async () => {
  const first = await deliver('lost', { what: { customer: 'Ada', price: 67_980 } });
  await signIn(2);
  const asked = answer('The same one');
  expect(await deliver('lost', { what: { customer: 'Ada', price: 67_980 }, entered: {} })).toEqual(first);
  expect(asked).toEqual(['Is this another one?']);
  // Neither the name nor the price may be readable in the store, though the try had to be
  // recognised by both.
  expect(await onDevice()).not.toMatch(/Ada|67980/);
});

test('the same again after a week is another one, unless it stands on the screen all the time', async () => {
  const now = jest.spyOn(Date, 'now').mockReturnValue(0);
  const entered = {};
  const onScreen = { what: 'on the screen', form: 'on the screen', entered };
  const [[first], [shown]] = [await deliver('lost'), await deliver('lost', onScreen)];
  // Day 6 is within the week, and the repeat on that day is lost too. Day 14 is 8 days after it,
  // so the sale entered anew is another one, while the one with the unchanged entered object keeps
  // its key.
  now.mockReturnValue(6 * 24 * HOUR);
  answer('The same one');
  expect(await deliver('lost', { entered: {} })).toContain(first);
  now.mockReturnValue(14 * 24 * HOUR);
  expect(await deliver('lost', { entered: {} })).not.toContain(first);
  expect(await deliver('lost', onScreen)).toContain(shown);
});

test('a thing is booked once by whoever, however late, and never when it was changed, until somebody says so', async () => {
  const now = jest.spyOn(Date, 'now').mockReturnValue(0);
  const thing = 'cart-1';
  const [key] = await deliver('lost', { thing });
  now.mockReturnValue(24 * HOUR);
  await signIn(2);
  expect(await deliver('lost', { thing })).toContain(key);
  // The cart now holds 6 units instead of 5 while its first try is open, so nothing goes out until
  // drop() closes that try.
  expect(await deliver('done', { thing, what: { units: 6 } })).toEqual([]);
  await openTry({ what: null, thing }).drop();
  expect(await deliver('done', { thing, what: { units: 6 } })).not.toContain(key);
});

/** Answers what is asked, and notes it. */
function answer(label?: string) {
  // Without a label no button is chosen, and the question is just closed.
  const asked: (string | undefined)[] = [];
  jest.spyOn(alerts, 'emitManagedAlert').mockImplementation(({ title, onClose, buttons }) => {
    asked.push(title);
    // Runs first even when a button follows, so the press still has to count after it.
    onClose?.();
    buttons?.find(({ text }) => text === label)?.onPress?.();
  });
  return asked;
}

test.each(['The same one', 'Another one'])(
  'the same goods, sent from a cart and then from their own page by the next user of the phone: %s',
  async (label) => {
    // This try belongs to a thing; the next sends name none, so they have to be matched by their
    // goods.
    const [key] = await deliver('lost', { thing: 'cart-1' });
    answer(label);
    await signIn(2);
    expect((await deliver('done'))[0] === key).toBe(label === 'The same one');
    // Whoever sent it gets the phone back, and has heard of nothing.
    await signIn(1);
    expect((await deliver('done', { entered: {} }))[0] === key).toBe(label === 'The same one');
    // The cart still lies there.
    expect(await deliver('done', { thing: 'cart-1' })).toContain(key);
  },
);

test('another one like it does not take the first from the form that sent it', async () => {
  const [key] = await deliver('lost');
  answer('Another one');
  // The new entered object and the answer give this one its own key. The shared object further
  // down then leads back to the first.
  expect(await deliver('done', { entered: {} })).not.toContain(key);
  answer('The same one');
  expect(await deliver('done')).toContain(key);
});

test('a sale that got no answer is made once, also when it is entered anew after the next customer bought the same', async () => {
  const now = jest.spyOn(Date, 'now').mockReturnValue(0);
  const sell = (outcome: Outcome) => deliver(outcome, { entered: {} });
  const [first] = await sell('lost');
  answer('Another one');
  const [second] = await sell('lost');
  await sell('done');
  // Nobody could say which of them it is: one that is missing is another one.
  answer('The same one');
  // Two tries are open by now, so "The same one" cannot be tied to either, and nothing is sent.
  expect(await sell('done')).toEqual([]);
  expect(second).not.toBe(first);

  // What everybody buys is not asked about all day.
  await sell('lost');
  const asked = answer('Another one');
  await sell('done');
  // Two hours on, the same sale goes through without a question, as the earlier answer still
  // holds: asked stays at 1.
  now.mockReturnValue(2 * HOUR);
  await sell('done');
  expect(asked).toHaveLength(1);
});

test('who enters a lost payment anew sees it, though the next user of the phone has taken one like it meanwhile', async () => {
  // Plays a backend that knows its keys: a repeat under a known key leaves the first entry as it
  // was.
  const payments = new Map<string, string>();
  const pay = (by: string, isLost = false) =>
    bookOnce(
      {
        ...{ what: '10,000', form: 'payment', entered: {}, ask },
        send: async (key) => {
          payments.set(key, payments.get(key) ?? `by ${by}`);
          // The payment is in the map before the error, so it was booked though its sender got no
          // answer.
          if (isLost) throw new ApiError('It failed.');
          // The phone is handed on at once.
          leaveSession();
        },
      },
      {
        read: async () => [...payments.values()],
        changeOf: () => false,
        alike: (now) => now.map((id) => ({ id, words: () => [id] })),
      },
    ).catch(() => undefined);
  await pay('Ngozi', true);
  const shown: unknown[] = [];
  for (const [by, label] of [
    ['Tunde', 'Another one'],
    ['Ngozi again', 'The same one'],
  ] as const) {
    jest.spyOn(alerts, 'emitManagedAlert').mockImplementation(({ message, buttons }) => {
      shown.push(message);
      buttons?.find(({ text }) => text === label)?.onPress?.();
    });
    await pay(by);
  }
  expect(shown[1]).toMatch(/by Ngozi\nby Tunde$/);
  expect([...payments.values()]).toEqual(['by Ngozi', 'by Tunde']);
});

// The last column is the number of payments at the end. In the first row the colleague's is 1, and
// the lost one sent again makes 2; in the third, one booked, the colleague's and a new one make 3.
test.each<[what: string, lost: ('booked' | 'never came')[], label: string, booked: number]>([
  ['a colleague’s came, and theirs is still on its way', ['never came'], 'The same one', 2],
  ['a colleague’s came in place of theirs', ['never came'], 'A colleague entered it', 1],
  ['a colleague’s came, and they mean a third one', ['booked'], 'Another one', 3],
  ['theirs is there, and so is a colleague’s', ['booked'], 'The same one', 2],
  ['of two one is missing, and nobody knows which', ['never came', 'booked'], 'The same one', 2],
])('payments of one sum, some without an answer, and then entered anew: %s', async (_, lost, label, booked) => {
  // A set of keys: sending one that is already there adds nothing, as with a backend that knows
  // its keys.
  const payments = new Set<string>();
  const pay = (arrives: (key: string) => void) =>
    bookOnce(
      {
        ...{ what: '5,000', form: 'payment', entered: {}, ask },
        send: async (key) => arrives(key),
      },
      {
        read: async () => [...payments],
        changeOf: () => false,
        alike: (now) => now.map((id) => ({ id, words: () => [id] })),
      },
    ).catch(() => undefined);
  for (const outcome of lost) {
    // Keeps a second lost payment apart from the first, which could otherwise be taken up again.
    answer('Another one');
    await pay((key) => {
      if (outcome === 'booked') payments.add(key);
      throw new ApiError('No answer');
    });
  }
  payments.add('a colleague');
  answer(label);
  await pay((key) => payments.add(key));
  expect(payments.size).toBe(booked);
});

test('whoever closes the question sends nothing, and may try the first again', async () => {
  const [key] = await deliver('lost', { entered: {} });
  answer();
  expect(await deliver('done', { entered: {} })).toEqual([]);
  answer('The same one');
  expect(await deliver('done', { entered: {} })).toContain(key);
});

test('whoever sends something else next from the same form is told of the first, once', async () => {
  await deliver('lost', { thing: 'cart-1', form: 'sale' });
  const sale = { form: 'sale', what: { units: 6 } };
  const asked = answer('Send this too');
  await signIn(2);
  // User 1 sent the first from a cart, and user 2 sends other goods from the same form. This sale
  // brings up the notice, and the next one no longer does.
  await deliver('done', sale);
  await deliver('done', { ...sale, what: { units: 7 } });
  expect(asked).toEqual(['An earlier one may have been done']);
});

test('whoever goes back to the first price is told of the sale at the second one', async () => {
  const at = (price: number) => ({ form: 'sale', entered: {}, what: { price } });
  answer('Send this too');
  await deliver('lost', at(16_695));
  await deliver('lost', at(15_695));
  const asked = answer('The same one');
  // Two questions come up, and the label answers only the first. The second is thereby just
  // closed, so nothing is sent.
  expect(await deliver('done', at(16_695))).toEqual([]);
  expect(asked).toEqual(['Is this another one?', 'An earlier one may have been done']);
});

test('after two customers without an answer the later one is asked about, and a clock that was set back holds up nobody', async () => {
  const sale = (...goods: string[]) => ({ form: ['sale', ...goods], entered: {}, what: goods });
  // Bound before the clock is mocked, so the mocks can count from the real time.
  const now = Date.now.bind(Date);
  const clock = jest.spyOn(Date, 'now').mockImplementation(() => now() - HOUR / 2);
  answer('Send this too');
  await deliver('lost', sale('dress'));
  clock.mockRestore();
  await deliver('lost', sale('tote'));
  const show = jest.spyOn(alerts, 'emitManagedAlert');
  show.mockClear();
  // By this clock the dress was sent 30 minutes ahead and the tote 60. One message comes, and it
  // must not speak of 30 minutes.
  jest.spyOn(Date, 'now').mockImplementation(() => now() - HOUR);
  expect(await deliver('done', sale('dress', 'tote'))).not.toEqual([]);
  expect(show.mock.calls.map(([{ message }]) => message)).toEqual([expect.not.stringContaining('30 minutes')]);
});

test('on a full device, what is sent again still keeps its key', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => undefined);
  // Each write fails, so the key can only be remembered in memory.
  jest.spyOn(keyValueStore, 'set').mockRejectedValue(new Error('full'));
  const [key] = await deliver('lost');
  expect(await deliver('done')).toContain(key);
  expect(await deliver('done')).not.toContain(key);
});

test.each<[what: string, sender: number | undefined, next: Delivery]>([
  ['the same to the next customer', 1, {}],
  ['something else', 1, { what: { units: 6 } }],
  ['the same, first sent before the app was updated', undefined, {}],
])('whoever has settled what was sent before them is not asked about it any more: %s', async (_, sender, next) => {
  await signIn(sender as number);
  const [key] = await deliver('lost', { thing: 'cart-1', form: 'delivery' });
  await signIn(2);
  expect(await deliver('done', { thing: 'cart-1', form: 'delivery' })).toContain(key);
  const asked = answer('Another one');
  await deliver('done', { ...next, entered: {} });
  expect(asked).toEqual([]);
});

test('a return that was rejected can be asked for again, also by a colleague of whoever sent the first', async () => {
  const returns: string[] = [];
  const giveBack = (isLost = false) =>
    bookOnce(
      {
        ...{ what: 'a dress', form: 'return', entered: {}, ask },
        send: async () => {
          returns.push(returns.length ? 'second' : 'first');
          if (isLost) throw new ApiError('It failed.');
        },
      },
      {
        read: async () => returns,
        changeOf: () => false,
        alike: (now) => now.map((id) => ({ id, words: () => [id] })),
      },
    ).catch(() => undefined);
  await giveBack(true);
  await signIn(2);
  answer('A colleague entered it');
  // They read that it was rejected, and ask for it again.
  await giveBack();
  // Saying that a colleague entered it settles the first return without sending anything, so the
  // list stays at one; asking once more then makes a second.
  expect(returns).toEqual(['first']);
  await giveBack();
  expect(returns).toEqual(['first', 'second']);
});

test('who sent a sale is asked about it the next morning too, though a colleague has settled it on this phone', async () => {
  const now = jest.spyOn(Date, 'now').mockReturnValue(0);
  const [key] = await deliver('lost', { entered: {} });
  await signIn(2);
  answer('The same one');
  expect(await deliver('done', { entered: {} })).toContain(key);
  now.mockReturnValue(12 * HOUR);
  await signIn(1);
  const asked = answer('The same one');
  // User 2 settled the try, but user 1 has not heard of it, so the question still comes after 12
  // hours.
  await deliver('done', { entered: {} });
  expect(asked).toEqual(['Is this another one?']);
});

test('who sent a sale is told of it and asked the next morning, though the next user of the phone meant another one', async () => {
  const now = jest.spyOn(Date, 'now').mockReturnValue(0);
  const [key] = await deliver('lost', { entered: {}, about: 'Sale of 2 Dress' });
  await signIn(2);
  answer('Another one');
  expect(await deliver('done', { entered: {} })).not.toContain(key);
  // Whoever has said so is not asked all day.
  now.mockReturnValue(2 * HOUR);
  const askedAgain = answer('Another one');
  await deliver('done', { entered: {} });
  expect(askedAgain).toEqual([]);
  now.mockReturnValue(12 * HOUR);
  await signIn(1);
  // The sale of user 2 left the first try open, and 12 hours later it is still listed for user 1.
  expect((await findUntold()).untold).toMatchObject([{ key }]);
  const asked = answer('The same one');
  expect(await deliver('done', { entered: {} })).toContain(key);
  expect(asked).toEqual(['Is this another one?']);
});

test('two who take turns at one phone are not asked again and again about a sale that neither meant', async () => {
  const now = jest.spyOn(Date, 'now').mockReturnValue(0);
  await deliver('lost', { entered: {} });
  const questions: ReturnType<typeof answer>[] = [];
  // The index sets the time, so the turns fall at hours 2 to 6. Each user is asked on their own
  // first turn, and the answer holds for the rest: 1, 1, 0, 0, 0.
  for (const [hour, user] of [2, 1, 2, 1, 2].entries()) {
    now.mockReturnValue((hour + 2) * HOUR);
    await signIn(user);
    questions.push(answer('Another one'));
    await deliver('done', { entered: {} });
  }
  expect(questions.map((asked) => asked.length)).toEqual([1, 1, 0, 0, 0]);
});

test('whoever has tried the sale of a colleague again, without an answer either, is still asked once that one settled it', async () => {
  const [key] = await deliver('lost', { entered: {} });
  answer('The same one');
  await signIn(2);
  expect(await deliver('lost', { entered: {} })).toContain(key);
  await signIn(1);
  expect(await deliver('done', { entered: {} })).toContain(key);
  await signIn(2);
  const asked = answer('The same one');
  await deliver('done', { entered: {} });
  expect(asked).toEqual(['Is this another one?']);
});

test('where not all of a body counts, it goes out as it did first, also once another one like it was done since', async () => {
  const first = await deliver('lost', { entered: {}, body: { units: 5, batch: 'A' } });
  answer('Another one');
  await deliver('done', { entered: {}, body: { units: 5, batch: 'B' } });
  answer('The same one');
  // The answer leads back to the first try, so batch A goes out under its key, neither B nor C.
  expect(await deliver('done', { entered: {}, body: { units: 5, batch: 'C' } })).toEqual(first);
});

test('what is still on its way is not sent again', async () => {
  const sent: string[] = [];
  let arrive = () => {};
  const pay = () =>
    bookOnce({
      ...{ what: '5,000', form: 'payment', entered: {}, ask },
      send: (key) => {
        sent.push(key);
        return new Promise<void>((resolve) => (arrive = resolve));
      },
    });
  const first = pay();
  // Gives the first payment time to reach send: until then arrive does nothing, and calling it
  // would leave the first one hanging.
  await new Promise((go) => setTimeout(go, 50));
  answer('The same one');
  await expect(pay()).rejects.toThrow('is still on its way');
  arrive();
  await first;
  expect(sent).toHaveLength(1);
});

test.each([
  ['the same', '5,000', 0],
  ['a corrected one', '500', 0],
  ['a corrected one, a moment later', '500', 30],
])('of two that looked at the same time only the first is sent: %s', async (_, second, laterMs) => {
  const sent: string[] = [];
  // Holds each look open until the test releases it, so both payments are looking before either is
  // sent.
  const looks: (() => void)[] = [];
  const sight = { read: () => new Promise<void>((go) => looks.push(go)), alike: () => [], changeOf: () => undefined };
  const pay = (what: string) =>
    bookOnce({ what, form: 'payment', entered: {}, ask, send: async () => void sent.push(what) }, sight);
  const both = Promise.allSettled([pay('5,000'), pay(second)]);
  while (looks.length < 2) await new Promise((go) => setTimeout(go, 5));
  looks[0]?.();
  if (laterMs) await new Promise((go) => setTimeout(go, laterMs));
  looks[1]?.();
  const [, { reason }] = (await both) as [unknown, PromiseRejectedResult];
  expect([sent, failureText(reason, '')]).toEqual([['5,000'], expect.stringMatching(/^This one was not sent/)]);
});
