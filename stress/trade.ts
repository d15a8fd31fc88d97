/*
 * Plays a day of trade on a fresh backend and gathers what went wrong. Each seller works on a
 * phone of its own, while both share the store, the books and one colleague. Once their work is
 * through, the books and the sights of each phone are asked for mistakes. beginDay and endDay
 * enclose all of it.
 */
import type { StoreRecord } from '@/records/store';
import { createBackend } from '../dev-backend/backend';
import { sum } from '../dev-backend/core/money';
import { createRandom } from '../dev-backend/core/random';
import { createBooks } from './books';
import { beginDay, endDay, playTime } from './clock';
import { createColleague } from './colleague';
import { createPhone } from './phone';
import type { Outcome } from './play-days';
import { createSeller } from './seller';
import { playWeather } from './weather';

const VARIANTS = [30_001, 30_002, 30_003];
const PEOPLE = ['owner', 'manager'];

/** One day of a shop with two sellers. The same seed gives the same day. */
export async function playDay(seed: number): Promise<Outcome> {
  beginDay();
  const backend = createBackend({ variants: 10, sales: 0 });
  const store = backend.data.stores.get(101) as unknown as StoreRecord;
  // The supplier has brought everything, and whoever is there may unpack it.
  const { purchaseOrders, roles } = backend.data;
  for (const { id, status } of purchaseOrders.all()) {
    if (status === 'dispatched') purchaseOrders.update(id, { status: 'delivered' });
  }
  for (const { id, permissions } of roles.filter(({ name }) => name === 'admin')) {
    roles.update(id, { permissions: [...permissions, 'purchase_order.manage', 'expense.approve'] });
  }
  for (const id of VARIANTS) backend.data.variants.update(id, { price: { cost: 50, final: 150, initial: 250 } });
  const random = createRandom(seed);
  // These two draws and the one for badness share a generator, so a draw put between them changes
  // the days that known seeds give.
  Object.assign(store.settings, {
    customer_tracking_enabled: random.chance(0.5),
    backorder_allowed: random.chance(0.5),
  });
  const books = createBooks(backend, store.id, VARIANTS);
  const badness = random.pick([0, 0.1, 0.3, 0.6]);

  const colleague = createColleague(backend, store, createRandom(seed * 10 + 9));

  let isOver = false;
  // Seed 3 gives the phones 30 and 31, the sellers 35 and 36, the weather 37 and 38, the colleague
  // 39. A third person would get 37 for the seller, which the first phone's weather already has.
  const phones = PEOPLE.map((person, index) => createPhone(backend, store, person, seed * 10 + index));
  const sellers = phones.map((phone, index) => {
    phone.line.badness = badness;
    const own = createRandom(seed * 10 + index + 5);
    const seller = createSeller({
      phone,
      random: own,
      books,
      colleague,
      variants: VARIANTS,
      firstPrice: 10 + index * 50,
      sign: 'AB'[index] ?? '',
    });
    // Not awaited, since it goes on until isOver is true.
    void playWeather(phone, createRandom(seed * 10 + index + 7), () => isOver);
    return seller;
  });
  const mistakes: string[] = [];
  try {
    // If a seller throws, its message is the only mistake noted: the books and sights are then not
    // asked.
    await playTime(Promise.all(sellers.map((seller) => seller.work(12))));
    mistakes.push(...books.findMistakes(), ...phones.flatMap(({ sights }) => sights.mistakes));
  } catch (error) {
    mistakes.push((error as Error).message);
  }
  // Set before the day ends, so that a weather loop that wakes up later stops.
  isOver = true;
  endDay();
  const sights = phones.map((phone) => phone.sights);
  return {
    mistakes,
    attempts: sum(books.deals, ({ tries }) => tries) + sum(sights, ({ presses }) => presses),
    changes: colleague.changes,
    late: sum(sights, ({ late }) => late),
    diaries: sellers.map(({ diary }) => diary),
  };
}
