import dayjs from 'dayjs';
import type { Data } from '../core/data';
import { dayIn, dayMs } from '../core/days';
import type { Seeding } from '../core/feature';
import { cents } from '../core/money';
import { createRandom } from '../core/random';
import type { StoreRow } from '../stores/rows';
import type { Answer } from './conversations';
import { helpWith } from './help-answers';
import type { Said } from './rows';
import { bold, change, count, from, moneyIn, plain, tell } from './wording';

interface Day {
  revenue: number;
  sales: number;
  units: Map<string, number>;
}

type Exchange = [question: string, answer: Answer];

const money = moneyIn('NGN');
const nothing: Day = { revenue: 0, sales: 0, units: new Map() };

/** What some stores sold day by day. */
function dailySales(data: Data, stores: number[]): Map<string, Day> {
  const days = new Map<string, Day>();
  for (const sale of stores.flatMap((store) => data.sales.where('store', store))) {
    const day = dayIn('Africa/Lagos', sale.sold_at);
    const known = days.get(day) ?? { revenue: 0, sales: 0, units: new Map() };
    days.set(day, known);
    known.sales += 1;
    for (const { product_title, quantity, total_price } of sale.items) {
      known.revenue = cents(known.revenue + total_price);
      known.units.set(product_title, (known.units.get(product_title) ?? 0) + quantity);
    }
  }
  return days;
}

// One after the other, day by day.
const greetings = [
  'Good morning! How was yesterday?',
  'How did we do yesterday?',
  'Good morning! How much came in yesterday?',
  'Morning! Yesterday’s sales, please',
  'What came in yesterday?',
  'Good morning! What did yesterday bring?',
  'How much did I sell yesterday?',
];
const greetingOf = (daysAgo: number) => greetings[daysAgo % greetings.length] ?? '';
const smallTalk = [
  'Did our team win last night?',
  'Will it rain today?',
  'When does the light come back?',
  'How is the traffic on Allen Avenue?',
  'Can you call the plumber?',
  'What should I cook tonight?',
  'What is the dollar at?',
];

/** What a shopkeeper asks in the course of a day, about the days before it. */
function questionsOf(days: Map<string, Day>, today: string, daysAgo: number): Exchange[] {
  const back = (number: number) => {
    const date = dayjs(today).subtract(number, 'day');
    return { ...(days.get(date.format('YYYY-MM-DD')) ?? nothing), words: date.format('dddd, D MMM') };
  };
  const [yesterday, dayBefore, weekAgo] = [back(1), back(2), back(8)];
  const week = Array.from({ length: 7 }, (_, index) => back(index + 1));
  const total = week.reduce((all, { revenue }) => cents(all + revenue), 0);
  const ranked = week.toSorted((a, b) => b.revenue - a.revenue);
  const [best = yesterday, worst = yesterday] = [ranked[0], ranked.at(-1)];
  const [favourite, second] = [...yesterday.units].sort((a, b) => b[1] - a[1]);
  const sold = (day: typeof yesterday, comparison = '') =>
    tell(
      day.sales ? `You sold ${bold(money(day.revenue))} on ${day.words}${comparison}.` : `No sale on ${day.words}.`,
      {
        evidence: from(`Sales on ${day.words}`, ['net_revenue', 'Net revenue', money(day.revenue)]),
      },
    );
  const units = (goods: [string, number] | undefined) =>
    goods ? `${plain(goods[0])}: ${bold(count(goods[1], 'unit'))}.` : 'There is nothing to tell: no sale that day.';

  const pieces = [...yesterday.units.values()].reduce((all, number) => all + number, 0);
  const average = yesterday.sales ? cents(yesterday.revenue / yesterday.sales) : 0;
  const isMore = yesterday.revenue > dayBefore.revenue;

  return [
    [greetingOf(daysAgo), sold(yesterday)],
    ['And the day before?', sold(dayBefore)],
    [
      'So is business picking up?',
      tell(`${isMore ? 'Yes' : 'No'}: ${money(yesterday.revenue)} after ${money(dayBefore.revenue)}.`),
    ],
    [
      'How does that compare with a week ago?',
      sold(yesterday, change(yesterday.revenue, weekAgo.revenue, `on ${weekAgo.words}`)),
    ],
    ['How many sales was that?', tell(`${bold(count(yesterday.sales, 'sale'))} on ${yesterday.words}.`)],
    ['What is one of them worth on average?', tell(`${bold(money(average))}.`)],
    ['How many pieces went over the counter?', tell(`${bold(count(pieces, 'piece'))}.`)],
    ['What sold best?', tell(units(favourite))],
    ['And after that?', tell(units(second))],
    ['What did we take in the last 7 days?', tell(`${bold(money(total))} in the 7 days up to ${yesterday.words}.`)],
    ['Which of them was the best day?', sold(best)],
    ['And the worst?', sold(worst)],
    [
      smallTalk[daysAgo % smallTalk.length] ?? '',
      tell('I can’t answer that: I only know the figures of your business.'),
    ],
    ['Never mind. Thank you!', tell('You’re welcome.')],
    ['Until tomorrow then', tell('Until tomorrow. Ask me any time.')],
  ];
}

/** What has been said so far, most of it in one long conversation that ended last month, and what was learned. */
export function seedAssistant({ data, people, places, now }: Seeding): void {
  const { main, mainStore, annex } = places;
  const dayAt = (days: number) => dayIn(main.timezone, now - days * dayMs);

  /** The questions of some days in a row, up to so many days ago. */
  function talk(store: StoreRow | null, ago: number, days: number, questions?: number): void {
    const stores = store ? [store.id] : [mainStore.id, annex.id];
    data.aiConversations.insert({
      user: people.owner.id,
      organization: main.id,
      store: store?.id ?? null,
      title: greetingOf(ago + days - 1),
      updated_at: new Date(now - ago * dayMs).toISOString(),
      past() {
        const sales = dailySales(data, stores);
        const random = createRandom(5);
        return Array.from({ length: days }, (_, index): Said[] => {
          let at = now - (ago + index) * dayMs;
          const asked = questionsOf(sales, dayAt(ago + index), ago + index).slice(0, questions);
          return asked.toReversed().map(([question, answer]) => {
            at -= random.between(2, 9) * 60_000;
            return { question, answer, at };
          });
        })
          .flat()
          .toReversed();
      },
    });
  }
  // Two thousand messages.
  talk(mainStore, 31, 67);
  talk(null, 4, 1, 3);
  talk(mainStore, 1, 1, 2);

  const learn = (source: string, category: string, statement: string) =>
    data.aiMemoryFacts.insert({ organization: main.id, source, category, statement, active: true });
  learn('system', 'definition', 'A week runs from Monday to Sunday.');
  learn('system', 'definition', 'What customers still owe counts as sold.');
  learn('user', 'preference', 'Prefer conservative restock levels.');
  learn('user', 'preference', 'We pay suppliers on Fridays.');

  const { affiliate } = people;
  const question = 'How do I share my link?';
  const at = now - 6 * dayMs;
  const asked = new Date(at).toISOString();
  data.aiConversations.insert({
    user: affiliate.id,
    organization: null,
    store: null,
    title: question,
    updated_at: asked,
    past: () => [{ question, answer: helpWith({ data, user: affiliate, now: asked }, question), at }],
  });
}
