import type { StoreRecord } from '@/records/store';
import { type Backend, createBackend } from '../dev-backend/backend';
import { createRandom, type Random } from '../dev-backend/core/random';
import { balanceOf, book } from '../dev-backend/wallet/books';
import { hashOf } from '../dev-backend/wallet/protection';
import { beginDay, endDay, playTime, wait } from './clock';
import { createPhone, type Phone } from './phone';
import type { Outcome } from './play-days';
import { UNCLEAR } from './unclear';
import { playWeather } from './weather';

const PIN = '4711';
/** Whatever was on its way has arrived by then. */
const ARRIVED_MS = 60_000;

/** One press on "Submit", with an amount that no other one has. */
interface Attempt {
  amount: number;
  confirmations: number;
  /** What the page said of it at each press. */
  shown: Shown[];
  /** After each press. */
  told: string[];
  by: string;
  /** When the owner had shown that it is them: the phone looks once more, and sends it. */
  confirmedAt?: number;
}

type Shown = { account?: string; fee?: number };

const FOUND = /^Your last request was made after all/;
/** Whoever reads this looks at the page, and presses again. */
const LOOK = /then submit again\.$/;

/** Money that went elsewhere than the page said, or at another price. */
function findMisled({ data }: Backend, attempts: Attempt[], changes: number[]) {
  const misled = data.withdrawals.all().flatMap(({ amount, fee, bank_account, created_at }) => {
    const { shown, confirmedAt = 0 } = attempts.find((one) => one.amount === amount) ?? {};
    if (!shown || shown.some((page) => page.account === bank_account.account_number && page.fee === fee)) return [];
    const mistake = `${amount} went to ${bank_account.account_number} for ${fee}; shown: ${JSON.stringify(shown)}.`;
    return [{ mistake, isLate: changes.some((at) => at >= confirmedAt && at <= Date.parse(created_at)) }];
  });
  const mistakes = misled.flatMap(({ isLate, mistake }) => (isLate ? [] : [mistake]));
  return { mistakes, late: misled.length - mistakes.length };
}

/** Where the user was told something that is not so, or more was paid out than they have confirmed. */
function findMistakes({ data }: Backend, attempts: Attempt[]): string[] {
  const timesMade = ({ amount }: Attempt) => data.withdrawals.filter((payout) => payout.amount === amount).length;
  return attempts.flatMap((attempt, index) => {
    const { amount, confirmations, told, by } = attempt;
    const made = timesMade(attempt);
    const isKnown = told.length > 0 && !told.some((text) => UNCLEAR.test(text));
    const isWrong = isKnown && made !== (told.includes('made') ? 1 : 0);
    const earlier = attempts.slice(0, index).filter((other) => other.by === by && !other.told.includes('made'));
    const isMistaken = told.some((text) => FOUND.test(text)) && !earlier.some(timesMade);
    return made > Math.min(confirmations, 1) || isWrong || isMistaken
      ? [`${amount} was confirmed ${confirmations} times and paid out ${made} times; told: "${told.join('", "')}".`]
      : [];
  });
}

/** Somebody who wants their money, with one of their phones. */
function createEarner(phone: Phone, random: Random, attempts: Attempt[], sign: string, meddle: () => void) {
  const diary: string[] = [];
  const note = (entry: string) => void diary.push(`${new Date().toISOString().slice(11, 19)} ${entry}`);
  const page = () => phone.screen.withdrawal;
  let unansweredAt = 0;
  /** What an app says that was closed or left is read by nobody. */
  let starts = 0;

  async function openPage() {
    phone.screen.till.open();
    await phone.waitFor(() => !page(), 'the page to close');
    phone.screen.till.open('withdrawal');
    await phone.waitFor(page, 'the page for a withdrawal');
  }

  async function restart() {
    note('starts the app anew');
    starts += 1;
    if (random.chance(0.3)) return phone.signInAnew();
    phone.close();
    await wait(random.between(10, 5000));
    phone.start();
  }

  /** Until the page lets them press, or says why not. */
  async function ready() {
    for (let tries = 0; tries < 2000; tries += 1) {
      const { mayPress, reasons, queries, readAt = 0 } = page() ?? {};
      if (mayPress && readAt < unansweredAt) throw new Error('Money can be withdrawn on what an old balance says.');
      if (mayPress) return true;
      if (queries?.every(({ isSuccess, isFetching }) => isSuccess && !isFetching) && reasons?.length) {
        note(`reads "${reasons[0]}"`);
        return false;
      }
      for (const { isError, isFetching, refetch } of queries ?? []) if (isError && !isFetching) void refetch();
      await wait(500);
    }
    const { reasons, queries } = page() ?? {};
    const states = queries?.map(({ status, fetchStatus, error }) => `${status} ${fetchStatus} ${error?.message}`);
    throw new Error(`Nobody may ever press: ${[...(reasons ?? []), ...(states ?? [])].join(', ')}`);
  }

  async function payOut() {
    if (!page() || random.chance(0.4)) await openPage();
    // The last two digits tell the amounts apart.
    const amount = random.between(1000, 4000) + (attempts.length + 1) / 100;
    const attempt: Attempt = { amount: Number(amount.toFixed(2)), confirmations: 0, shown: [], told: [], by: sign };
    while (attempts.some((other) => other.amount === attempt.amount)) attempt.amount += 1;
    attempts.push(attempt);
    page()?.enter(attempt.amount);
    await wait(20);
    if (!(await ready())) return;

    const owner = {
      isRecognized: async () => {
        await wait(random.between(50, 3000));
        return random.chance(0.95);
      },
      askPin: async () => {
        await wait(random.between(1000, 9000));
        attempt.confirmedAt = Date.now();
        if (random.chance(0.05)) return undefined;
        return random.chance(0.05) ? '0000' : PIN;
      },
    };
    const confirm = async () => {
      const isOwner = await owner.isRecognized();
      if (isOwner) attempt.confirmations += 1;
      attempt.confirmedAt = Date.now();
      return isOwner;
    };
    note(`asks for ${attempt.amount}`);
    if (random.chance(0.5)) meddle();
    const submit = async (): Promise<void> => {
      const { press, wantsPin, shown } = page() ?? {};
      if (shown) attempt.shown.push(shown);
      const started = starts;
      const told = (await press?.({ isRecognized: confirm, ...(wantsPin && { askPin: owner.askPin }) })) ?? '';
      if (started !== starts) return;
      note(`${attempt.amount}: "${told}"`);
      if (UNCLEAR.test(told)) unansweredAt = Date.now();
      if (!told.startsWith('Your last withdrawal is still')) attempt.told.push(told);
      if (!LOOK.test(told)) return;
      await wait(random.between(1100, 5000));
      if (page()?.amount === attempt.amount && page()?.mayPress) await submit();
    };
    const answers = [submit()];
    if (random.chance(0.4)) {
      if (random.chance(0.5)) await wait(random.between(1, 400));
      answers.push(submit());
    }
    if (random.chance(0.15)) {
      await wait(random.between(10, 15_000));
      if (!attempt.told.length) return restart();
    }
    if (random.chance(0.1)) await openPage();
    await Promise.all(answers);
  }

  return {
    diary,
    async work(times: number) {
      phone.start();
      await phone.waitFor(() => phone.screen.till, `phone ${sign}`);
      for (let count = 0; count < times; count += 1) {
        await payOut();
        await wait(random.between(200, random.chance(0.5) ? 90_000 : 2000));
      }
      await wait(ARRIVED_MS);
    },
  };
}

/** Money comes and goes meanwhile, the wallet is frozen for a while, and banks send payouts back. */
async function playWorld(backend: Backend, user: number, random: Random, isOver: () => boolean) {
  const { data } = backend;
  const wallet = data.wallets.find((row) => row.user === user);
  while (wallet && !isOver()) {
    await wait(random.between(5000, 240_000));
    const entry = { user, source: 'adjustment', status: 'completed', created_at: new Date().toISOString() };
    const balance = balanceOf(data, user);
    if (random.chance(0.5)) book(data, { ...entry, transaction_type: 'credit', amount: random.between(500, 9000) });
    else if (balance > 0) book(data, { ...entry, transaction_type: 'debit', amount: random.chance(0.3) ? balance : 1 });
    for (const payout of data.withdrawals.where('user', user)) if (random.chance(0.1)) payout.ends = 'rejected';
    if (random.chance(0.8)) continue;
    data.wallets.update(wallet.id, { status: 'frozen' });
    await wait(random.between(1000, 60_000));
    data.wallets.update(wallet.id, { status: 'active' });
  }
}

/** Somebody else who has the wallet open on a phone of their own, or the backend, with another fee. */
function createMeddler({ data }: Backend, user: number, random: Random, changes: number[]) {
  const wallet = data.wallets.find((row) => row.user === user);
  return () => {
    changes.push(Date.now());
    if (random.chance(0.5)) data.wallets.update(wallet?.id ?? 0, { fee_percent: random.pick([1.5, 2, 15]) });
    else {
      const accounts = data.bankAccounts.where('user', user);
      const account_number = String(random.between(1_000_000_000, 9_999_999_999));
      for (const { id } of accounts) data.bankAccounts.update(id, { account_number });
    }
  };
}

/** One day of somebody with a wallet and two phones. The same seed gives the same day. */
export async function playPayday(seed: number): Promise<Outcome> {
  beginDay();
  const backend = createBackend({ variants: 10, sales: 0, suppliers: 1 });
  const { data } = backend;
  const store = data.stores.get(101) as unknown as StoreRecord;
  const random = createRandom(seed);
  const user = data.users.find(({ email }) => email === 'owner@acme.example')?.id ?? 0;
  const wallet = data.wallets.find((row) => row.user === user);
  // An allowance would hide a second payout.
  if (wallet) {
    data.wallets.update(wallet.id, {
      weekly_allowance: null,
      pin_hash: random.chance(0.5) ? hashOf(wallet, PIN) : null,
    });
  }
  const badness = random.pick([0, 0.1, 0.3, 0.6]);
  const attempts: Attempt[] = [];
  const changes: number[] = [];
  const meddle = createMeddler(backend, user, createRandom(seed * 10 + 8), changes);
  let isOver = false;
  const earners = ['A', 'B'].map((sign, index) => {
    const phone = createPhone(backend, store, 'owner', seed * 10 + index);
    phone.line.badness = badness;
    void playWeather(phone, createRandom(seed * 10 + index + 7), () => isOver);
    return createEarner(phone, createRandom(seed * 10 + index + 5), attempts, sign, meddle);
  });
  void playWorld(backend, user, createRandom(seed * 10 + 9), () => isOver);
  const mistakes: string[] = [];
  let late = 0;
  try {
    await playTime(Promise.all(earners.map((earner) => earner.work(10))));
    const misled = findMisled(backend, attempts, changes);
    late = misled.late;
    mistakes.push(...findMistakes(backend, attempts), ...misled.mistakes, ...backend.findMistakes());
  } catch (error) {
    mistakes.push((error as Error).message);
  }
  isOver = true;
  endDay();
  return {
    mistakes,
    attempts: attempts.length,
    changes: changes.length,
    late,
    diaries: earners.map(({ diary }) => diary),
  };
}
