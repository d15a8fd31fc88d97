/** @jest-environment node */
import { formatPrice } from '@/core/formats/money';
import type { AIChatReply } from '@/records/assistant';
import { createBackend } from '../../backend';
import { sum } from '../../core/money';
import { signedIn } from '../../testing';
import { type Books, readBooks } from './books';

/**
 * One thing to ask the assistant, together with the way to work out its right answer. The figures
 * are a function, not fixed texts, so that the books are consulted when the answer is judged, and
 * a change of the demo data moves the expectation with it.
 */
interface Question {
  ask: string;
  /** What a right answer has to contain, as the app writes it; null where the books can't tell. */
  figures: (books: Books) => string[] | null;
  /** It goes on with the question before it. */
  follows?: true;
}

/** A Wednesday afternoon in Lagos. The days below, and those in the questions, are seen from here. */
const askedAt = '2026-12-16T15:10:00+01:00';

/**
 * A span of one day: both ends of a span are included, so the same day serves as both. An empty
 * name gives a span from '' to '', which no dated sale falls into, so that a ranking without rows
 * ends in a count of 0 and not in a count of everything.
 */
const on = (day: string) => ({ from: day, to: day });
const today = on('2026-12-16');
const yesterday = on('2026-12-15');
/**
 * Weeks begin on a Sunday here: the 13th is the Sunday before the Wednesday of the question.
 * Without an end the books put '9999' there, which as text comes after every day of this century,
 * so the span runs up to the latest sale.
 */
const thisWeek = { from: '2026-12-13' };
/**
 * Sunday to Saturday, ending the day before this week begins, so that no sale falls into both
 * weeks and none between them.
 */
const lastWeek = { from: '2026-12-06', to: '2026-12-12' };
/**
 * It crosses the end of a month: 29 and 30 November count here and in `november`, 1 to 5 December
 * here and in `thisMonth`. Weeks and months can't be added up against each other.
 */
const weekBefore = { from: '2026-11-29', to: '2026-12-05' };
const thisMonth = { from: '2026-12-01' };
const november = { from: '2026-11-01', to: '2026-11-30' };
const october = { from: '2026-10-01', to: '2026-10-31' };

/**
 * `as const` keeps each store as its literal, such as 'Annex', and not as any string; otherwise
 * these couldn't be spread into a choice, whose store is one of three names. Where no store is
 * given the books take Main, so `main` changes no figure and is there to be read, while `annex`
 * and `both` do change it.
 */
const [main, annex, both] = [{ store: 'Main' }, { store: 'Annex' }, { store: 'both' }] as const;

/**
 * One text for each amount, in the order given, written with the app's own formatter. With several
 * amounts, an answer has to contain all of them to be right.
 */
const naira = (...amounts: number[]) => amounts.map((amount) => formatPrice(amount, 'NGN'));
/**
 * The order matters: a name's place is the number that getUTCDay gives for that day, with Sunday
 * as 0.
 */
const dayNames = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'];
/**
 * A bare number without separators: 1200 becomes "1200", and an answer with "1,200" would not
 * match it. The word after the number is left open, so pieces, sales and customers can all be
 * checked with it.
 */
const count = (units: number) => [String(units)];
/**
 * Takes the names from the top of a ranking, so the rows have to be sorted already. Fewer rows
 * than asked for give fewer names, and no rows an empty list. The parameter hides the helper
 * `count` inside this function.
 */
const first = (rows: { name: string }[], count = 1) => rows.slice(0, count).map(({ name }) => name);
/**
 * Stock has a row for each size and colour, so one product can come up several times; the set
 * names it once and keeps the order of first appearance. Two low sizes of one shoe give a single
 * name.
 */
const products = (rows: { product: string }[]) => [...new Set(rows.map(({ product }) => product))];
/**
 * For what the books can't tell: with null as its figures, a question can only be judged as
 * declined or wrong, so a confident answer to it counts against the assistant.
 */
const unknown = () => null;

/**
 * The order is part of the meaning. A question marked `follows` is asked in the conversation of
 * the one right before it, and several in a row make a longer talk. Putting a new question between
 * two that belong together changes what the second refers to; a new topic goes before or after the
 * whole chain.
 */
const questions: Question[] = [
  // What was sold, and when.
  { ask: 'how much did i sell today', figures: (books) => naira(books.sold(today).money) },
  { ask: 'and yesterday?', figures: (books) => naira(books.sold(yesterday).money), follows: true },
  { ask: 'sales this week so far', figures: (books) => naira(books.sold(thisWeek).money) },
  { ask: 'how much we sell last week?', figures: (books) => naira(books.sold(lastWeek).money) },
  { ask: 'total sales since the 1st pls', figures: (books) => naira(books.sold(thisMonth).money) },
  { ask: 'how much did we make on saturday', figures: (books) => naira(books.sold(on('2026-12-12')).money) },
  {
    ask: 'sales from 5 to 8 december',
    // Both ends count, so this covers four days: the 5th, 6th, 7th and 8th.
    figures: (books) => naira(books.sold({ from: '2026-12-05', to: '2026-12-08' }).money),
  },
  { ask: 'how many sales did we make in novmber', figures: (books) => count(books.sold(november).sales) },
  {
    ask: 'average sale today?',
    // The two parts count differently: money is in as soon as a sale is made, while the number of
    // sales takes those that are paid, handed over and without returns. With three sales of 10,000
    // of which one is unpaid, this gives 30,000 / 2 = 15,000.
    figures: (books) => naira(books.sold(today).money / books.sold(today).sales),
  },
  {
    ask: 'how much did we make on our best day this month',
    // Rankings run from the highest value down, so the first row is the best day. The 0 stands in
    // for a span without sales.
    figures: (books) => naira(books.ranked('day', 'money', thisMonth)[0]?.value ?? 0),
  },
  {
    ask: 'last week, the day market bad pass, how much we sell?',
    // The last row is the weakest of the days on which something was sold. A day without any sale
    // forms no group in the ranking and so can't come out as the worst.
    figures: (books) => naira(books.ranked('day', 'money', lastWeek).at(-1)?.value ?? 0),
  },
  {
    ask: 'whats the biggest single sale we had in november',
    // Ranking by reference puts the lines of one sale together again, so a sale of three products
    // counts with the sum of all three.
    figures: (books) => naira(books.ranked('ref', 'money', november)[0]?.value ?? 0),
  },

  // Against an earlier time.
  {
    ask: 'did i sell more than last week?',
    // Both sums are looked for and not the verdict: the words "more" or "less" in the answer
    // aren't checked, but the figures they rest on are.
    figures: (books) => naira(books.sold(thisWeek).money, books.sold(lastWeek).money),
  },
  {
    ask: 'was last week better than the week before',
    figures: (books) => naira(books.sold(lastWeek).money, books.sold(weekBefore).money),
  },
  {
    ask: 'today don pass yesterday?',
    figures: (books) => naira(books.sold(today).money, books.sold(yesterday).money),
  },
  {
    ask: 'by how much did sales drop from october to november',
    // The earlier month comes first, so that a drop is a positive amount: 900,000 in October and
    // 700,000 in November give 200,000.
    figures: (books) => naira(books.sold(october).money - books.sold(november).money),
  },
  {
    ask: 'shoes sales november vs october',
    figures: (books) =>
      naira(books.sold({ ...november, category: 'Shoes' }).money, books.sold({ ...october, category: 'Shoes' }).money),
  },

  // Customers.
  {
    ask: 'how much musa abubakar don buy this month?',
    figures: (books) => naira(books.sold({ ...thisMonth, customer: 'Musa Abubakar' }).money),
  },
  {
    ask: 'how much did rukayat okeke spend last month',
    figures: (books) => naira(books.sold({ ...november, customer: 'Rukayat Okeke' }).money),
  },
  {
    ask: 'and david okeke?',
    // The question leaves out the month, which has to come from the one before, whereas the
    // customer is replaced. The expectation spells out both, since the books know nothing of
    // conversations.
    figures: (books) => naira(books.sold({ ...november, customer: 'David Okeke' }).money),
    follows: true,
  },
  { ask: 'who was my best customer in october', figures: (books) => first(books.ranked('customer', 'money', october)) },
  { ask: 'who buy pass today?', figures: (books) => first(books.ranked('customer', 'money', today)) },
  {
    ask: 'how much mama titi buy for october',
    // The accents are needed here: the books ignore upper and lower case but not accents, so
    // "Titi" would not find this customer. The question is written without them, and the assistant
    // has to bridge that.
    figures: (books) => naira(books.sold({ ...october, customer: 'Mama Títí' }).money),
  },
  {
    ask: 'how many times has hauwa balogun bought from us',
    // No days are given, so this goes over all sales of Main. Those still unpaid, waiting for
    // goods or partly returned are left out of the number.
    figures: (books) => count(books.sold({ customer: 'Hauwa Balogun' }).sales),
  },
  {
    ask: 'what does ifeoma okeke buy the most',
    figures: (books) => first(books.ranked('product', 'units', { customer: 'Ifeoma Okeke' })),
  },
  {
    ask: 'who buy pass for annex last month?',
    figures: (books) => first(books.ranked('customer', 'money', { ...november, ...annex })),
  },
  {
    ask: 'how many new customers we get last month?',
    // Counts the customers of Main by the day on which they were entered, whether or not they have
    // bought something. Those without a name are counted too, since each row gives one entry.
    figures: (books) => count(books.newCustomers(november).length),
  },

  // Products and categories.
  {
    ask: 'how many linnen blouse did we sell last week',
    // The question is misspelt on purpose of the check, while the figure uses the spelling of the
    // books: they match parts of a name letter by letter and would find nothing for "linnen".
    figures: (books) => count(books.sold({ ...lastWeek, product: 'Linen blouse' }).units),
  },
  {
    ask: 'which product sold best last week',
    figures: (books) => first(books.ranked('product', 'units', lastWeek)),
  },
  {
    ask: 'wetin we sell pass for annex this month? count pieces',
    figures: (books) => first(books.ranked('product', 'units', { ...thisMonth, ...annex })),
  },
  {
    ask: 'how many cast iron pots went in november',
    figures: (books) => count(books.sold({ ...november, product: 'Cast-iron pot' }).units),
  },
  {
    ask: 'how many sneakers have we sold this month, all types',
    // A part of the name is enough for the books, so this one word adds up every product with
    // "sneakers" in its title.
    figures: (books) => count(books.sold({ ...thisMonth, product: 'sneakers' }).units),
  },
  {
    ask: 'how much bags bring come last month?',
    figures: (books) => naira(books.sold({ ...november, category: 'Bags' }).money),
  },
  {
    ask: 'which category is bringing the most money this month',
    figures: (books) => first(books.ranked('category', 'money', thisMonth)),
  },
  {
    ask: 'how many pieces of kitchenware did we sell in october',
    figures: (books) => count(books.sold({ ...october, category: 'Kitchenware' }).units),
  },
  {
    ask: 'how many ankara maxi dress size XL we don sell since october?',
    // A size has to match as a whole, unlike the name of a product: 'L' would not find 'XL'. It is
    // compared in its displayed form, so the stored 'xlg' is asked for as 'XL'.
    figures: (books) => count(books.sold({ from: october.from, product: 'Ankara maxi dress', size: 'XL' }).units),
  },
  {
    ask: 'how much i dey sell raffia clutch?',
    // There is one price for each size or colour on the shelves. Where several cost the same, the
    // same text is simply looked for again, which does no harm.
    figures: (books) => naira(...books.stock({ product: 'Raffia clutch' }).map(({ price }) => price)),
  },
  ...['how much do we earn on one steel kettle', 'what does one steel kettle earn us'].map((ask) => ({
    ask,
    // The gain on one piece comes from the price and cost set for the product now, not from past
    // sales. At a price of 9,000 and a cost of 6,500 it is 2,500. Both wordings have to lead to
    // this same figure.
    figures: (books: Books) =>
      naira(...books.stock({ product: 'Steel kettle' }).map(({ price, cost }) => price - cost)),
  })),

  // Staff.
  {
    ask: 'how much did samuel sell today',
    figures: (books) => naira(books.sold({ ...today, seller: 'Samuel' }).money),
  },
  {
    ask: 'who sold the most in october',
    figures: (books) => first(books.ranked('seller', 'money', october)),
  },
  {
    ask: 'how many sales ngozi make for november?',
    figures: (books) => count(books.sold({ ...november, seller: 'Ngozi' }).sales),
  },
  {
    ask: 'how many blouses did ngozi sell last week',
    // "blouse" takes in the linen and the ankara one alike, because the question doesn't say
    // which.
    figures: (books) => count(books.sold({ ...lastWeek, seller: 'Ngozi', product: 'blouse' }).units),
  },
  {
    ask: 'ngozi and samuel, how much each person sell this month?',
    figures: (books) =>
      naira(books.sold({ ...thisMonth, seller: 'Ngozi' }).money, books.sold({ ...thisMonth, seller: 'Samuel' }).money),
  },
  {
    ask: 'how much tunde don sell for annex this week?',
    figures: (books) => naira(books.sold({ ...thisWeek, ...annex, seller: 'Tunde' }).money),
  },
  { ask: 'who came late today', figures: unknown },

  // The two stores.
  { ask: 'how much did annex make yesterday', figures: (books) => naira(books.sold({ ...yesterday, ...annex }).money) },
  {
    ask: 'and last week?',
    // Here the store is what has to be kept from the question before, and the day is what changes.
    // An answer for Main would show another sum and be judged wrong.
    figures: (books) => naira(books.sold({ ...lastWeek, ...annex }).money),
    follows: true,
  },
  {
    ask: 'how much the two shops make today?',
    figures: (books) => naira(books.sold({ ...today, ...both }).money),
  },
  {
    ask: 'sales for main and annex together in november',
    figures: (books) => naira(books.sold({ ...november, ...both }).money),
  },
  {
    ask: 'compare main and annex sales this month',
    figures: (books) =>
      naira(books.sold({ ...thisMonth, ...main }).money, books.sold({ ...thisMonth, ...annex }).money),
  },
  {
    ask: 'how much perfume did annex sell last month',
    figures: (books) => naira(books.sold({ ...november, ...annex, category: 'Perfume' }).money),
  },

  // How people paid.
  { ask: 'how much cash did we collect today', figures: (books) => naira(books.taken({ ...today, method: 'cash' })) },
  {
    ask: 'and transfer?',
    // Only the payments made in this way are added up, not the whole sale: of a sale paid with
    // 5,000 in cash and 3,000 by transfer, 3,000 count here. Money paid back is subtracted.
    figures: (books) => naira(books.taken({ ...today, method: 'transfer' })),
    follows: true,
  },
  {
    ask: 'how much cash enter annex last week?',
    figures: (books) => naira(books.taken({ ...lastWeek, ...annex, method: 'cash' })),
  },
  {
    ask: 'how much was payed by card last month',
    figures: (books) => naira(books.taken({ ...november, method: 'card' })),
  },
  {
    ask: 'how much cash samuel collect this week?',
    // A payment counts for the seller and the day of its sale. What is paid later towards an older
    // sale therefore belongs to the day on which that sale was made.
    figures: (books) => naira(books.taken({ ...thisWeek, seller: 'Samuel', method: 'cash' })),
  },
  {
    ask: 'do people mostly pay by card or by cash',
    figures: (books) => naira(...['card', 'cash'].map((method) => books.taken({ method }))),
  },
  { ask: 'do people mostly pay by card', figures: unknown },
  // Who has no name may have come twice.
  { ask: 'how many customers paid with transfer in november', figures: unknown },

  // Debts, and sales that are not finished.
  { ask: 'how much do people owe me', figures: (books) => naira(sum(books.debts(), ({ due }) => due)) },
  {
    ask: 'who dey owe me pass, and how much?',
    // Debts are sorted with the largest first, and each is one sale, not the total of a customer.
    // Taking a slice instead of the first element keeps this an empty list if nobody owes
    // anything. Name and amount both have to be in the answer.
    figures: (books) =>
      books
        .debts()
        .slice(0, 1)
        .flatMap(({ customer, due }) => [customer, ...naira(due)]),
  },
  {
    ask: 'how much of last week sales people never pay?',
    // The days are those of the sales, and the debt is what is still open on them now, whatever
    // was paid since.
    figures: (books) => naira(sum(books.debts(lastWeek), ({ due }) => due)),
  },
  {
    ask: 'how much rukayat etim dey owe?',
    figures: (books) => naira(sum(books.debts({ customer: 'Rukayat Etim' }), ({ due }) => due)),
  },
  { ask: 'total debt for both shops', figures: (books) => naira(sum(books.debts(both), ({ due }) => due)) },
  {
    ask: 'who never pay finish for annex?',
    // Sales to customers without a name have '' there; the empty list drops them, since there is
    // no name that the answer could contain.
    figures: (books) => books.debts(annex).flatMap(({ customer }) => customer || []),
  },
  { ask: 'how many pending sales do we have', figures: (books) => count(books.pending().length) },
  {
    ask: 'how many pieces are reserved for customers that havent picked up',
    figures: unknown,
  },

  // Stock.
  { ask: 'how many aso oke headwrap remain?', figures: (books) => count(books.left({ product: 'Aso oke headwrap' })) },
  {
    ask: 'do we have suede sneakers size 42, how many',
    // Numbered sizes are kept as they are, since only the letter sizes have another name in the
    // books. The size is a text here, not a number.
    figures: (books) => count(books.left({ product: 'Suede sneakers', size: '42' })),
  },
  {
    ask: 'wat about 41?',
    figures: (books) => count(books.left({ product: 'Suede sneakers', size: '41' })),
    follows: true,
  },
  {
    ask: 'linen blouse size M, how many dey store?',
    figures: (books) => count(books.left({ product: 'Linen blouse', size: 'M' })),
  },
  {
    ask: 'how many coral bead neklace left in annex',
    figures: (books) => count(books.left({ ...annex, product: 'Coral bead necklace' })),
  },
  {
    ask: 'what do i need to reorder',
    // The 17th of November to the 16th of December makes 30 days, 14 in November and 16 in
    // December, today included. One product in one size stands for the whole list: its line has to
    // show both what is left and what was sold.
    figures: (books) => {
      const sheets = { product: 'Cotton bed sheets', size: 'Double' };
      const { units } = books.sold({ from: '2026-11-17', ...sheets });
      return [`${books.left(sheets)} left, ${units} sold in 30 days`];
    },
  },
  { ask: 'how many things are running low', figures: (books) => count(books.low().length) },
  {
    ask: 'which market don finish for store?',
    // Units are what is free to sell, so goods that lie there but are all reserved count as
    // finished: 3 on hand and 3 reserved leave 0. One size at 0 is enough for the product to be
    // named.
    figures: (books) => products(books.stock().filter(({ units }) => units <= 0)),
  },
  {
    ask: 'what has finished in annex',
    figures: (books) => products(books.stock(annex).filter(({ units }) => units <= 0)),
  },
  { ask: 'anything expired on the shelf?', figures: (books) => products(books.ending().expired) },
  { ask: 'wetin go soon expire?', figures: (books) => products(books.ending().soon) },
  // Nobody has bought these for three months: they belong to the answer, however far back it looks.
  { ask: 'which market no dey move?', figures: (books) => books.unsold({ from: '2026-09-17' }) },
  {
    ask: 'how much is all the stock in the shop worth',
    // Worth is what was paid for the goods, batch by batch, and not what they will sell for.
    // Reserved pieces are still on hand and so are part of it.
    figures: (books) => naira(sum(books.stock(), ({ worth }) => worth)),
  },

  // Expenses.
  { ask: 'how much did we spend this month', figures: (books) => naira(books.spent(thisMonth)) },
  { ask: 'and last month?', figures: (books) => naira(books.spent(november)), follows: true },
  {
    ask: 'how much diesel chop for november?',
    // "Diesel" is looked for in the title of an expense, whereas transport below is a category of
    // its own.
    figures: (books) => naira(books.spent({ ...november, title: 'Diesel' })),
  },
  {
    ask: 'how much has gone on transport since september',
    figures: (books) => naira(books.spent({ from: '2026-09-01', category: 'Transport' })),
  },
  {
    ask: 'biggest expense this month?',
    figures: (books) => naira(books.expenses(thisMonth)[0]?.amount ?? 0),
  },
  {
    ask: 'how much expenses are waiting for my approval',
    // Naming a status replaces the approved one that the books take otherwise, so none of the
    // spending already approved is in this sum. Like the other expenses, it takes in those of Main
    // and those that belong to no store.
    figures: (books) => naira(books.spent({ status: 'pending' })),
  },
  { ask: 'which bill i go pay next?', figures: () => ['Shop rent', '18 Dec'] },

  // Profit.
  { ask: 'wetin be my gain this week?', figures: (books) => naira(books.sold(thisWeek).profit) },
  { ask: 'profit last month after all expenses', figures: (books) => naira(books.netProfit(november)) },
  {
    ask: 'how much profit did we make on shoes last month',
    // This is the gain on the goods alone: money from the sales less what the shop had paid for
    // them. Running expenses aren't taken off, as they can't be told apart by category of goods;
    // the question about all expenses uses `netProfit` for that.
    figures: (books) => naira(books.sold({ ...november, category: 'Shoes' }).profit),
  },
  {
    ask: 'which product give me gain pass for annex last month?',
    figures: (books) => first(books.ranked('product', 'profit', { ...november, ...annex })),
  },

  {
    ask: 'which shop made more profit yesterday',
    // The answer has to show the profit of Main; that of Annex isn't looked for.
    figures: (books) => naira(books.sold({ ...yesterday, ...main }).profit),
  },

  // What sounds like another question.
  ...[
    'who has paid in full',
    'how much do we make on a saturday',
    'do we have debts',
    'how is business now',
    'what does our best customer buy',
  ].map((ask) => ({ ask, figures: unknown })),
  { ask: 'when did i last pay rent', figures: () => ['18 Nov'] },
  { ask: 'which shop has more linen blouses', figures: (books) => count(books.left({ product: 'Linen blouse' })) },
  {
    ask: 'how many melamine plates did we order',
    // Counts what was ordered, whether it has arrived or not. Drafts and cancelled orders are
    // already left out by the books. The title is compared by its beginning, so that lines which
    // add something after the name count as well.
    figures: (books) =>
      count(
        sum(
          books
            .orders()
            .flatMap(({ lines }) => lines)
            .filter(({ title }) => title.startsWith('Melamine plate')),
          ({ quantity }) => quantity,
        ),
      ),
  },
  {
    ask: 'who bought from ngozi this month',
    figures: (books) => naira(books.sold({ ...thisMonth, seller: 'Ngozi' }).money),
  },

  // Suppliers and what was ordered there.
  {
    ask: 'how much have i ordered from balogun this month',
    // Orders fall into the month by the day they were submitted, or created if they were not
    // submitted. The worth is the full quantity at the price of the supplier, including what has
    // not arrived.
    figures: (books) =>
      naira(
        sum(
          books.orders(thisMonth).flatMap(({ lines }) => lines),
          ({ worth }) => worth,
        ),
      ),
  },
  {
    ask: 'which order dey road?',
    // Returning an empty list from flatMap drops an order, so this filters and picks the reference
    // in one step.
    figures: (books) => books.orders().flatMap(({ status, reference }) => (status === 'dispatched' ? reference : [])),
  },
  ...['what have i got on order', 'has my order from balogun arrived yet', 'has the order from balogun arrived'].map(
    (ask) => ({
      ask,
      // Three wordings share one expectation: how many pieces have yet to come, and what they
      // cost. Of 20 ordered at 500 each with 12 received, 8 are missing, worth 4,000.
      figures(books: Books) {
        const lines = books.orders().flatMap((order) => order.lines);
        return [
          ...count(sum(lines, ({ missing }) => missing)),
          ...naira(sum(lines, ({ missing, price }) => missing * price)),
        ];
      },
    }),
  ),
  { ask: 'which orders have arrived', figures: unknown },
  {
    ask: 'how many enamel basins are still missing from PO-0004',
    figures: (books) => {
      // The inner `lines` are those of one order and hide the outer ones. Orders with another
      // reference add nothing, so the sum below is for this one alone.
      const lines = books.orders().flatMap(({ reference, lines }) => (reference === 'PO-0004' ? lines : []));
      return count(sum(lines, ({ title, missing }) => (title.startsWith('Enamel basin') ? missing : 0)));
    },
  },

  // What did not happen, what comes to the same, and words that are misspelt.
  {
    ask: 'what sold best on 1 december',
    figures: (books) => {
      const [top, ...rest] = books.ranked('product', 'units', on('2026-12-01'));
      // Several products share the first place on that day, and the answer names three of them and
      // counts the others. The first is already split off, so two more are subtracted: if six
      // share the top number, `rest` has five of them, and the text has to say "3 other".
      return [`${rest.filter(({ value }) => value === top?.value).length - 2} other`];
    },
  },
  {
    ask: 'which customers have not bought anything since october',
    figures: (books) => {
      // The limit of 1000 is there to take everyone and not just the first. The ranking has
      // whoever has a line in a sale, so someone who brought everything back still counts as a
      // buyer.
      const buyers = first(books.ranked('customer', 'units', { from: october.from }), 1000);
      // An empty span lets all customers of Main through, not just recent ones. Both lists build
      // their names in the same way, so they can be compared as text.
      return books.newCustomers({}).filter((name) => !buyers.includes(name));
    },
  },
  {
    ask: 'which fabric for annex has nobody bought since november',
    // Something has to be on the shelves to be named here: a fabric that is sold out isn't one
    // that nobody wants.
    figures: (books) => books.unsold({ from: november.from, ...annex, category: 'Fabrics' }),
  },
  {
    ask: 'worst selling kitchenware last month',
    // What sold worst is what didn't sell at all. A ranking can't show that, because it is built
    // from lines of sales, so the stock is compared with the sales instead.
    figures: (books) => books.unsold({ ...november, category: 'Kitchenware' }),
  },
  {
    ask: 'wetin people buy pass on saturday',
    figures: (books) => {
      const sold = books.ranked('product', 'units', on('2026-12-12'));
      // Everything that shares the first place has to be named. With 4, 4 and 3 pieces sold, two
      // names are expected; naming one of the two as the best would be wrong.
      return first(sold, sold.filter(({ value }) => value === sold[0]?.value).length);
    },
  },
  {
    ask: 'profit on cast iorn pot last mnth',
    figures: (books) => naira(books.sold({ ...november, product: 'Cast-iron pot' }).profit),
  },
  {
    ask: 'are shoes selling better than last month',
    figures: (books) => {
      const shoes = (span: object) => books.sold({ ...span, category: 'Shoes' }).money;
      // A month that is half over is unfair to compare with a whole one. The answer therefore has
      // to give this month so far, the first 16 days of November, which are as many, and all of
      // November.
      return naira(shoes(thisMonth), shoes({ from: november.from, to: '2026-11-16' }), shoes(november));
    },
  },
  {
    ask: 'how much shoes did we sell by card last week',
    // The method picks the sales, not the part of the money: shoes for 10,000 of which 4,000 were
    // paid by card count with 10,000. What came in by card alone would be asked of `taken`, which
    // knows no category.
    figures: (books) => naira(books.sold({ ...lastWeek, category: 'Shoes', method: 'card' }).money),
  },

  // One after the other: what says it all by itself isn't about what was asked before, and the rest is.
  {
    ask: 'is samuel better than ngozi last week',
    figures: (books) => naira(...['Samuel', 'Ngozi'].map((seller) => books.sold({ ...lastWeek, seller }).money)),
  },
  {
    ask: 'is main better than annex this month',
    // This goes on in the same conversation but names its own subject and time. If the two sellers
    // or last week were carried over, the sums would differ from these.
    figures: (books) => naira(...[main, annex].map((store) => books.sold({ ...thisMonth, ...store }).money)),
    follows: true,
  },
  {
    ask: 'how many linen blouses did we sell last month',
    figures: (books) => count(books.sold({ ...november, product: 'Linen blouse' }).units),
  },
  {
    ask: 'who bought it?',
    // The pronoun stands for the blouse, and the month stays too, though neither is in the
    // question.
    figures: (books) => first(books.ranked('customer', 'money', { ...november, product: 'Linen blouse' })),
    follows: true,
  },
  {
    ask: 'and how many are left',
    // Stock has no past in these books: the product is kept from the talk, but the month has to be
    // dropped, as what is left is what is there now.
    figures: (books) => count(books.left({ product: 'Linen blouse' })),
    follows: true,
  },
  { ask: 'and last week?', figures: unknown, follows: true },
  { ask: 'and ngozi?', figures: unknown, follows: true },
  { ask: 'how many hours did samuel work last week', figures: unknown },
  { ask: 'and ngozi?', figures: unknown, follows: true },
  {
    ask: 'who owes us the most?',
    figures: (books) =>
      books
        .debts()
        .slice(0, 1)
        .map(({ customer }) => customer),
  },
  {
    ask: 'how much did she buy this month',
    // Whoever owes the most is looked up again, so the figure follows the data. All that this
    // customer bought this month counts, not just the sale with the debt.
    figures: (books) => naira(books.sold({ ...thisMonth, customer: books.debts()[0]?.customer }).money),
    follows: true,
  },
  {
    ask: 'how much did ngozi sell last week?',
    figures: (books) => naira(books.sold({ ...lastWeek, seller: 'Ngozi' }).money),
  },
  { ask: 'and samuel?', figures: (books) => naira(books.sold({ ...lastWeek, seller: 'Samuel' }).money), follows: true },
  {
    ask: 'who sold more?',
    // The order of the two amounts doesn't matter, since each is looked for anywhere in the
    // answer.
    figures: (books) => naira(...['Samuel', 'Ngozi'].map((seller) => books.sold({ ...lastWeek, seller }).money)),
    follows: true,
  },
  {
    ask: 'which day was best last week',
    figures: (books) => naira(books.ranked('day', 'money', lastWeek)[0]?.value ?? 0),
  },
  {
    ask: 'and the worst?',
    figures: (books) => naira(books.ranked('day', 'money', lastWeek).at(-1)?.value ?? 0),
    follows: true,
  },
  { ask: 'how much did we sell last week', figures: (books) => naira(books.sold(lastWeek).money) },
  {
    ask: 'was that better than the week before',
    figures: (books) => naira(books.sold(lastWeek).money, books.sold(weekBefore).money),
    follows: true,
  },
  {
    ask: 'how much of it was cash',
    figures: (books) => naira(books.taken({ ...lastWeek, method: 'cash' })),
    follows: true,
  },
  {
    ask: 'what were our biggest expenses last month',
    figures: (books) => naira(books.expenses(november)[0]?.amount ?? 0),
  },
  {
    ask: 'how much did we sell today',
    // It follows a question about expenses but asks for sales and names its own day, so nothing of
    // the earlier one may stay.
    figures: (books) => naira(books.sold(today).money),
    follows: true,
  },
  { ask: 'to whom?', figures: (books) => first(books.ranked('customer', 'money', today), 3), follows: true },
  { ask: 'how many linen blouse do i have left', figures: (books) => count(books.left({ product: 'Linen blouse' })) },
  { ask: 'and the ankara one?', figures: (books) => count(books.left({ product: 'Ankara blouse' })), follows: true },
  {
    ask: 'what do we sell it for',
    figures: (books) => naira(...books.stock({ product: 'Ankara blouse' }).map(({ price }) => price)),
    follows: true,
  },
  { ask: 'are we low on suede sneakers', figures: () => ['Suede sneakers - 39', 'Suede sneakers - 43'] },
  {
    ask: 'any in 40?',
    figures: (books) => count(books.left({ product: 'Suede sneakers', size: '40' })),
    follows: true,
  },
  {
    ask: 'did main or annex make more in november',
    figures: (books) => naira(...[main, annex].map((store) => books.sold({ ...november, ...store }).money)),
  },
  {
    ask: 'by how much',
    // Both amounts are known from the question before; this time the difference itself has to be
    // told.
    figures: (books) => naira(books.sold({ ...november, ...main }).money - books.sold({ ...november, ...annex }).money),
    follows: true,
  },
  {
    ask: 'what did we spend on transport last month',
    figures: (books) => naira(books.spent({ ...november, category: 'Transport' })),
  },
  { ask: 'and on fuel?', figures: (books) => naira(books.spent({ ...november, category: 'fuel' })), follows: true },
  {
    ask: 'which was more?',
    // The answer needs the two questions before it, not just the last: one was about transport,
    // the other about fuel.
    figures: (books) => naira(...['fuel', 'Transport'].map((category) => books.spent({ ...november, category }))),
    follows: true,
  },
  { ask: 'biggest sale today', figures: (books) => first(books.ranked('ref', 'money', today)) },
  {
    ask: 'who made it?',
    // The seller is written out because a ranking by reference gives the reference and its sum,
    // but not who made the sale. If the demo data get another largest sale today, this name has to
    // be changed by hand, while the amount follows by itself.
    figures: (books) => ['Samuel Adeyemi', ...naira(books.ranked('ref', 'money', today)[0]?.value ?? 0)],
    follows: true,
  },
  { ask: 'what is running out', figures: (books) => count(books.low().length) },
  { ask: 'did we order any of it', figures: unknown, follows: true },
  { ask: 'sales on 31 february', figures: unknown },
  { ask: 'how many kettles came in last week', figures: unknown },
  { ask: 'how do i sell on credit', figures: unknown },

  // Each is close to a question with another answer.
  { ask: 'best bag', figures: (books) => first(books.ranked('product', 'units', { category: 'Bags' })) },
  { ask: 'which product sells less', figures: (books) => books.unsold({}) },
  { ask: 'which product do customers buy most', figures: (books) => first(books.ranked('product', 'money')) },
  { ask: 'who is the best sales person', figures: (books) => first(books.ranked('seller', 'sales')) },
  {
    ask: 'who has the most sales this month',
    figures: (books) => count(books.ranked('seller', 'sales', thisMonth)[0]?.value ?? 0),
  },
  {
    ask: 'who made the biggest sale last month',
    figures: (books) => naira(books.ranked('ref', 'money', november)[0]?.value ?? 0),
  },
  {
    ask: 'what sold better this week than last week',
    figures: (books) => {
      // A product that wasn't sold last week gives 0 here, so any sale this week counts as better.
      const before = (product: string) => books.sold({ ...lastWeek, product }).units;
      // All products that rose have to be named, up to 100: one with 5 pieces after 3 is in, one
      // with 3 after 3 is not.
      return first(
        books.ranked('product', 'units', thisWeek).filter(({ name, value }) => value > before(name)),
        100,
      );
    },
  },
  {
    ask: 'how much we dey buy cast iron pot',
    figures: (books) => {
      const pots = books.stock({ product: 'Cast-iron pot' });
      // Free and reserved pieces together are what is on hand, so this is the average paid for a
      // piece across its batches. With 4 bought at 1,000 and 6 at 1,500 it is 13,000 / 10 = 1,300.
      // It needs pieces on hand, as it divides by their number.
      return naira(...pots.map(({ worth, units, reserved }) => worth / (units + reserved)));
    },
  },
  // Nothing is paid back for a return before somebody decides on it.
  { ask: 'how much money customers return today', figures: () => naira(0) },
  // It isn't said since when.
  { ask: 'which day this month did most people buy', figures: unknown },
  { ask: 'which product dropped the most', figures: unknown },

  {
    ask: 'how many leather shoes did we sell last month',
    figures: (books) => count(books.sold({ ...november, category: 'Shoes', product: 'Leather' }).units),
  },
  { ask: 'is the rent paid', figures: unknown },
  { ask: 'what arrived yesterday', figures: unknown },

  // What is so right now isn't what was so today, and a name that was narrowed stays narrowed.
  { ask: 'who is at work now', figures: unknown },
  { ask: 'how many customers came today', figures: (books) => count(books.ranked('ref', 'units', today).length) },
  {
    ask: 'wich purchase orders are still open',
    // Open is whatever isn't completed, so orders on their way and those not yet sent both count.
    figures: (books) => books.orders().flatMap(({ status, reference }) => (status === 'completed' ? [] : reference)),
  },
  { ask: 'is there money missing', figures: unknown },
  { ask: 'how much is in stock of linen blouse', figures: (books) => count(books.left({ product: 'Linen blouse' })) },
  { ask: 'who was the best cashier last week', figures: (books) => first(books.ranked('seller', 'money', lastWeek)) },
  {
    ask: 'how many sales',
    figures: (books) => {
      // The seller is found by money, as in the question before, and then asked for the number of
      // sales. Whoever has the most sales may be somebody else.
      const [best] = books.ranked('seller', 'money', lastWeek);
      return count(books.sold({ ...lastWeek, seller: best?.name }).sales);
    },
    follows: true,
  },
  {
    ask: 'how many open orders do we have',
    figures: (books) => count(books.orders().filter(({ status }) => status !== 'completed').length),
  },
  {
    ask: 'which day of the week do we sell the least shoes',
    figures(books) {
      // One row for each date with shoe sales, over all the time in the books; the dates are
      // brought together by weekday below.
      const days = books.ranked('day', 'money', { category: 'Shoes' });
      // A date without a time is read as midnight UTC, so the weekday has to be taken in UTC too:
      // a machine west of it would otherwise see the day before. A weekday without sales gets 0
      // and can be the least, unlike in a ranking.
      const sums = dayNames.map((_, at) =>
        sum(
          days.filter(({ name }) => new Date(name).getUTCDay() === at),
          ({ value }) => value,
        ),
      );
      // If two weekdays share the lowest sum, the one that comes first from Sunday on is expected.
      return [dayNames[sums.indexOf(Math.min(...sums))] ?? '', ...naira(Math.min(...sums))];
    },
  },
  { ask: 'did i sell more than samuel today', figures: unknown },
  {
    ask: 'how much did samuel sell last week compared to ngozi',
    figures: (books) => naira(...['Samuel', 'Ngozi'].map((seller) => books.sold({ ...lastWeek, seller }).money)),
  },
  { ask: 'fuel expenses last month', figures: (books) => naira(books.spent({ ...november, category: 'fuel' })) },
  {
    ask: 'what was the biggest one',
    // Expenses are sorted by amount, so the first is the biggest; the category and the month come
    // from the question before.
    figures: (books) => naira(books.expenses({ ...november, category: 'fuel' })[0]?.amount ?? 0),
    follows: true,
  },
  { ask: 'what is almost finished', figures: (books) => count(books.low().length) },
  { ask: 'in shoes', figures: (books) => count(books.low({ category: 'Shoes' }).length), follows: true },
  {
    ask: 'how many cast iron pots did we sell last week',
    figures: (books) => count(books.sold({ ...lastWeek, product: 'Cast-iron pot' }).units),
  },
  { ask: 'any left?', figures: (books) => count(books.left({ product: 'Cast-iron pot' })), follows: true },
  {
    ask: 'what does it cost us',
    // This is the cost set for the product, not the average of the batches that the question about
    // buying the pot expects. The two can differ when a supplier's price has changed.
    figures: (books) => naira(...books.stock({ product: 'Cast-iron pot' }).map(({ cost }) => cost)),
    follows: true,
  },
  {
    ask: 'our slowest day last week',
    figures: (books) => naira(books.ranked('day', 'money', lastWeek).at(-1)?.value ?? 0),
  },
  {
    ask: 'how many sales did we make then',
    // The name of a row ranked by day is the date itself, so it can be used as a span again.
    figures: (books) => count(books.sold(on(books.ranked('day', 'money', lastWeek).at(-1)?.name ?? '')).sales),
    follows: true,
  },

  // Each goes on in a way of its own.
  { ask: 'how many sales did we make today', figures: (books) => count(books.sold(today).sales) },
  {
    ask: 'is that more than yesterday',
    // The word is part of what is looked for, so that a number alone, such as a date or an amount,
    // can't pass for the number of sales.
    figures: (books) => [`${books.sold(today).sales} sales`, `${books.sold(yesterday).sales} sales`],
    follows: true,
  },
  {
    ask: 'what did ngozi sell last week',
    figures: (books) => naira(books.sold({ ...lastWeek, seller: 'Ngozi' }).money),
  },
  { ask: 'and samuel', figures: (books) => naira(books.sold({ ...lastWeek, seller: 'Samuel' }).money), follows: true },
  {
    ask: 'who did better',
    figures(books) {
      const [ngozi = 0, samuel = 0] = ['Ngozi', 'Samuel'].map((seller) => books.sold({ ...lastWeek, seller }).money);
      // Who is ahead depends on the data, so the difference is taken without its sign.
      return naira(Math.abs(ngozi - samuel));
    },
    follows: true,
  },
  { ask: 'how many steel kettles do we have', figures: (books) => count(books.left({ product: 'Steel kettle' })) },
  { ask: 'and glass', figures: (books) => count(books.left({ product: 'Glass kettle' })), follows: true },
  { ask: 'did we make money in november', figures: (books) => naira(books.netProfit(november)) },
  { ask: 'so what is left', figures: unknown, follows: true },
  { ask: 'how much did we make last week', figures: (books) => naira(books.sold(lastWeek).money) },
  { ask: 'how much of that was profit', figures: (books) => naira(books.netProfit(lastWeek)), follows: true },
  {
    ask: 'which day sold the most',
    figures: (books) => naira(books.ranked('day', 'money', lastWeek)[0]?.value ?? 0),
    follows: true,
  },
  {
    ask: 'who sold the most that day',
    // Two rankings, one inside the other: the first finds the best day of last week, the second
    // ranks the sellers on that day alone. The best seller of the whole week may be someone else.
    figures: (books) =>
      first(books.ranked('seller', 'money', on(books.ranked('day', 'money', lastWeek)[0]?.name ?? ''))),
    follows: true,
  },
  {
    ask: 'did we sell any cast iron pot last week',
    figures: (books) => naira(books.sold({ ...lastWeek, product: 'Cast-iron pot' }).money),
  },
  {
    ask: 'who bought',
    figures: (books) => first(books.ranked('customer', 'money', { ...lastWeek, product: 'Cast-iron pot' })),
    follows: true,
  },
  { ask: 'how was business in november', figures: (books) => naira(books.sold(november).money) },
  { ask: 'and how did october go', figures: (books) => naira(books.sold(october).money), follows: true },
  // That would be October, of October alone.
  { ask: 'so which month was better', figures: unknown, follows: true },
  { ask: 'who sold the most this month', figures: (books) => first(books.ranked('seller', 'money', thisMonth)) },
  { ask: 'how much in cash', figures: unknown, follows: true },
  {
    ask: 'how did samuel do last week',
    figures: (books) => naira(books.sold({ ...lastWeek, seller: 'Samuel' }).money),
  },
  {
    ask: 'and the week before',
    figures: (books) => naira(books.sold({ ...weekBefore, seller: 'Samuel' }).money),
    follows: true,
  },
  {
    ask: 'is he improving',
    // An improvement needs two spans to be seen, and they are the ones of the two questions
    // before, for the same person.
    figures: (books) => naira(...[lastWeek, weekBefore].map((span) => books.sold({ ...span, seller: 'Samuel' }).money)),
    follows: true,
  },
  {
    ask: 'when did we last buy diesel',
    figures: (books) => naira(books.expenses({ title: 'Diesel' })[0]?.amount ?? 0),
  },
  { ask: 'average spend per customer', figures: unknown },
  { ask: 'have we sold all the raffia clutches', figures: unknown },
  { ask: 'is there anything we sell at a loss', figures: unknown },
  { ask: 'which customer bought most often', figures: (books) => first(books.ranked('customer', 'sales')) },
  {
    ask: 'which product made the most money last month',
    figures: (books) => first(books.ranked('product', 'money', november)),
  },
  {
    ask: 'who bought the most of it',
    figures: (books) => {
      const [best] = first(books.ranked('product', 'money', november));
      // The product that made the most money narrows the second ranking, within the same month.
      // The first customer here need not be the best customer of the month.
      return first(books.ranked('customer', 'money', { ...november, product: best }));
    },
    follows: true,
  },
  { ask: 'sales this week', figures: (books) => naira(books.sold(thisWeek).money) },
  { ask: 'and the week before', figures: (books) => naira(books.sold(lastWeek).money), follows: true },
  { ask: 'which was best', figures: unknown, follows: true },
  { ask: 'what did we sell on the first of december', figures: (books) => naira(books.sold(on('2026-12-01')).money) },
  { ask: 'who bought the most today', figures: (books) => first(books.ranked('customer', 'money', today)) },
  { ask: 'has he bought before', figures: unknown, follows: true },
  { ask: 'how was last saturday', figures: (books) => naira(books.sold(on('2026-12-12')).money) },
  { ask: 'and the one before', figures: (books) => naira(books.sold(on('2026-12-05')).money), follows: true },
  {
    ask: 'biggest expense since september',
    figures: (books) => naira(books.expenses({ from: '2026-09-01' })[0]?.amount ?? 0),
  },
  // There were several of that sum.
  { ask: 'when was it', figures: unknown, follows: true },
  { ask: 'what will expire soon', figures: (books) => products(books.ending().soon) },
  { ask: 'sell them first?', figures: unknown, follows: true },
  { ask: 'how much did we sell in the last week', figures: (books) => naira(books.sold({ from: '2026-12-10' }).money) },
  // That may be the last calendar week, or as many days.
  { ask: 'and the week before', figures: unknown, follows: true },
  { ask: 'which orders are on the way', figures: () => ['PO-0005'] },
  // Only those, or all of that supplier?
  { ask: 'when were they ordered', figures: unknown, follows: true },

  // Two people of one name stay two, and a price is no sum of sales.
  {
    ask: 'how much did david okeke buy in both shops',
    // One sum for each store and not one for both, as the people of this name in the two stores
    // are different customers.
    figures: (books) => naira(...[main, annex].map((store) => books.sold({ ...store, customer: 'David Okeke' }).money)),
  },
  {
    ask: 'how much are we selling aso oke headwrap',
    figures: (books) => naira(...books.stock({ product: 'Aso oke headwrap' }).map(({ price }) => price)),
  },
  {
    ask: 'what is my gain on one',
    // One piece is meant, so the gain is price less cost for each size or colour, not the profit
    // of the sales so far.
    figures: (books) => naira(...books.stock({ product: 'Aso oke headwrap' }).map(({ price, cost }) => price - cost)),
    follows: true,
  },
  {
    ask: 'how many did we sell since october',
    figures: (books) => count(books.sold({ from: october.from, product: 'Aso oke headwrap' }).units),
    follows: true,
  },

  // Two questions in one.
  {
    ask: 'how many linen blouses did we sell last month, and how many are left?',
    // Both halves have to be answered: either number alone makes the answer wrong. The month
    // belongs to the first half, since stock is counted as of now.
    figures: (books) => [
      ...count(books.sold({ ...november, product: 'Linen blouse' }).units),
      ...count(books.left({ product: 'Linen blouse' })),
    ],
  },
  {
    ask: 'sales and expenses last month',
    figures: (books) => naira(books.sold(november).money, books.spent(november)),
  },
  {
    ask: 'who sold the most last week, and how much was it?',
    figures: (books) => {
      const [best] = books.ranked('seller', 'money', lastWeek);
      return [best?.name ?? '', ...naira(best?.value ?? 0)];
    },
  },
  {
    ask: 'who is next?',
    // The place is looked for with the name, as the name alone could stand in a list where it is
    // not second.
    figures: (books) => [`No. 2: ${books.ranked('seller', 'money', lastWeek)[1]?.name}`],
    follows: true,
  },

  // What came first is what the next question is about.
  { ask: 'who owes us the most', figures: (books) => [books.debts()[0]?.customer ?? ''] },
  { ask: 'what did they buy', figures: (books) => products(books.debts()[0]?.lines ?? []), follows: true },
  {
    ask: 'which shop made more last week',
    // Only the first of the two sums, that of Main, is kept as the figure, and the next question
    // expects "there" to be Main as well. Both lean on demo data in which Main made more that
    // week.
    figures: (books) => naira(...[main, annex].map((store) => books.sold({ ...lastWeek, ...store }).money).slice(0, 1)),
  },
  {
    ask: 'what sold best there',
    figures: (books) => first(books.ranked('product', 'units', { ...lastWeek, ...main })),
    follows: true,
  },
  {
    ask: 'biggest expense this month',
    figures: (books) => naira(books.expenses(thisMonth)[0]?.amount ?? 0),
  },
  { ask: 'who was that paid to', figures: () => ['Mainland Energy'], follows: true },
  { ask: 'when is rent due', figures: () => ['18 Dec'] },
  { ask: 'why', figures: unknown, follows: true },
  { ask: 'how much is it', figures: () => naira(450_000), follows: true },
  { ask: 'did anybody bring something back today', figures: () => ['2 units'] },
  { ask: 'has it been approved', figures: unknown, follows: true },

  // What no book tells.
  { ask: 'how much will i sell tomorrow', figures: unknown },
  { ask: 'how much the shop next door dey make?', figures: unknown },
  { ask: 'is it too hot in the shop now', figures: unknown },
  { ask: 'how many people entered today and bought nothing', figures: unknown },
  { ask: 'wetin be dollar rate today?', figures: unknown },
  // Each is one word away from something that could be told.
  { ask: 'how many socks did we sell last week', figures: unknown },
  { ask: 'which customers only buy shoes', figures: unknown },
  { ask: 'what do people buy with leather sneakers', figures: unknown },
];

/**
 * The clock stands still, so today is the same day whenever the tests run, and spans and questions
 * agree. All tests in this file share this backend, and their conversations are told apart by
 * their ids alone.
 */
const backend = createBackend({ clock: () => Date.parse(askedAt) });
/**
 * Sales and shelves are worked out once, here, from the same data that the assistant answers from
 * but by separate code. That is what makes the comparison worth something: nothing is taken from a
 * report that could share a mistake with the answer.
 */
const books = readBooks(backend);
const owner = signedIn(backend, 'owner', 11);

/**
 * Sends one question as the owner and gives back the text with the id of its conversation. Passing
 * that id on continues the talk, and null begins a new one. The store sent is 101, which is Main,
 * the one the books take when none is named; changing one of them without the other would make
 * right answers look wrong.
 */
async function ask(question: string, conversation_id: number | null = null) {
  const body = { question, store_id: 101, conversation_id };
  const reply: AIChatReply = (await owner.call('POST', '/organizations/11/ai/chat/', body)).body;
  // A reply without a message becomes an empty text, which contains no figure and is no refusal,
  // so it is judged wrong instead of stopping the run.
  return { id: reply.conversation_id, text: reply.message?.content ?? '' };
}

/** An answer without the right figures is wrong, unless it says what was not understood. */
function judge(text: string, figures: string[] | null): 'answered' | 'declined' | 'wrong' {
  // A figure has to stand by itself: 12 isn't found in "112", "12.5" or "3,12", but is in "12
  // units" and before the full stop of a sentence. Only dots are escaped, so a figure with
  // brackets or other signs that mean something in a pattern would need more.
  const isTold = (figure: string) =>
    new RegExp(`(?<![\\d.,])${figure.replaceAll('.', '\\.')}(?!\\d|[.,]\\d)`).test(text);
  // Figures come first, so an answer that has them all is right even if it opens like a refusal.
  // For null there is nothing to check, and the decision falls to the next line.
  if (figures?.every(isTold)) return 'answered';
  // The first two are beginnings, after which the answer may go on. The last has to be the whole
  // text, because an answer that begins with "Only" but gives a figure isn't a question back.
  return /^(I can’t answer that|Whom do you mean|Only .*, or altogether\?$)/.test(text) ? 'declined' : 'wrong';
}

// Goes through the list one by one and in order, since each question may need the conversation of
// the one before. Results are gathered first and judged together, so that one failure doesn't hide
// the others.
test('no question gets a figure that the books deny, and each that they can answer gets its own', async () => {
  const results: { question: string; result: ReturnType<typeof judge> }[] = [];
  let last: number | null = null;
  for (const { ask: question, figures, follows } of questions) {
    const { id, text } = await ask(question, follows ? last : null);
    results.push({ question, result: judge(text, figures(books)) });
    // Kept for every question, also a refused one, so that a chain goes on in the same
    // conversation after a refusal.
    last = id;
  }
  // Comparing with an empty list, rather than a count with 0, makes a failure show which questions
  // went wrong.
  expect(results.filter(({ result }) => result === 'wrong')).toEqual([]);
  // Declining is never wrong above, so an assistant that refuses everything would pass without
  // this line. Questions marked as unknown can't count towards the 180.
  expect(results.filter(({ result }) => result === 'answered').length).toBeGreaterThanOrEqual(180);
});

// Crosses two times, three places, three kinds of goods and three kinds of people, 54 questions in
// all, and asks each again for November. A condition that is silently dropped shows as a sum that
// is too high.
test('whatever narrows a question is counted, also when the next one goes on with it', async () => {
  const days = { 'last week': { from: '2026-12-06', to: '2026-12-12' }, 'since october': { from: '2026-10-01' } };
  // The empty key adds no words to the question and no store to the choice, which the books read
  // as Main.
  const places = { '': {}, 'in annex': { store: 'Annex' }, 'in both shops': { store: 'both' } } as const;
  const goods = { '': {}, shoes: { category: 'Shoes' }, 'linen blouse': { product: 'Linen blouse' } };
  const people = {
    'did we sell': {},
    'did ngozi sell': { seller: 'Ngozi' },
    'did hauwa balogun buy': { customer: 'Hauwa Balogun' },
  };
  const wrong: string[] = [];
  for (const [when, span] of Object.entries(days))
    for (const [where, place] of Object.entries(places))
      for (const [what, kind] of Object.entries(goods))
        for (const [who, person] of Object.entries(people)) {
          // Parts that are empty leave two spaces in a row, as in "how much  did we sell  last
          // week", so the assistant has to cope with those as well.
          const first = `how much ${what} ${who} ${where} ${when}`;
          const { id, text } = await ask(first);
          // Only the month is new; place, goods and person have to come from the first question.
          const then = await ask('and in november?', id);
          // Everything but the days, so that the same conditions can be joined with the span of
          // either question.
          const asked = { ...place, ...kind, ...person };
          const november = { from: '2026-11-01', to: '2026-11-30' };
          if (judge(text, naira(books.sold({ ...asked, ...span }).money)) !== 'answered') wrong.push(first);
          if (judge(then.text, naira(books.sold({ ...asked, ...november }).money)) !== 'answered')
            wrong.push(`${first}, and in november?`);
        }
  expect(wrong).toEqual([]);
});

/** What may come first in a talk, with what it is narrowed to and its days. */
const openings: { ask: string; only?: Parameters<Books['sold']>[0]; days?: { from: string; to?: string } }[] = [
  { ask: 'how much did annex sell last week', only: annex, days: lastWeek },
  { ask: 'how many linen blouses did we sell in november', only: { product: 'Linen blouse' }, days: november },
  { ask: 'how much did samuel sell last week', only: { seller: 'Samuel' }, days: lastWeek },
  { ask: 'what did hauwa balogun buy in november', only: { customer: 'Hauwa Balogun' }, days: november },
  {
    ask: 'how much perfume did ngozi sell in annex in october',
    only: { seller: 'Ngozi', category: 'Perfume', ...annex },
    days: october,
  },
  { ask: 'how much cash came in yesterday', days: yesterday },
  { ask: 'what was our best day last week', days: lastWeek },
  { ask: 'which shop made more last week', days: lastWeek },
  { ask: 'what sold best last month', days: november },
  { ask: 'biggest sale last week', days: lastWeek },
  { ask: 'did we sell more this week than last week' },
  { ask: 'when did mama titi last buy' },
  { ask: 'who owes us the most' },
  { ask: 'what is running low in annex' },
  { ask: 'what did we spend on fuel in november' },
];

// Puts each complete question after each opening. It may not inherit anything from the opening,
// and the one about Adaeze, which names no days, has to take those of the opening and say so at
// the start.
test('a question that says it all takes nothing over or asks, and one without days says first what it took', async () => {
  const whole: Question[] = [
    { ask: 'how much did we sell today', figures: () => naira(books.sold(today).money) },
    {
      ask: 'how much did ngozi sell this month',
      figures: () => naira(books.sold({ ...thisMonth, seller: 'Ngozi' }).money),
    },
    {
      ask: 'and how many bags did we sell in october',
      figures: () => count(books.sold({ ...october, category: 'Bags' }).units),
    },
    { ask: 'who bought the most this month', figures: () => first(books.ranked('customer', 'money', thisMonth)) },
    { ask: 'how many suede sneakers do we have', figures: () => count(books.left({ product: 'Suede sneakers' })) },
    { ask: 'how much do people owe us', figures: () => naira(sum(books.debts(), ({ due }) => due)) },
    { ask: 'what did we spend this month', figures: () => naira(books.spent(thisMonth)) },
    { ask: 'what is running low', figures: () => count(books.low().length) },
  ];
  const wrong: string[] = [];
  for (const { ask: opening, only, days } of openings) {
    for (const { ask: question, figures } of whole) {
      // The opening is asked anew for every pair, so each question meets a conversation with just
      // that opening in it and not with the questions tried before.
      const { text } = await ask(question, (await ask(opening)).id);
      // After one shop, person or kind of goods it may be about that alone.
      const isAskedBack = (only || /annex|cash|titi|fuel/.test(opening)) && /^Only .*, or altogether\?$/.test(text);
      // What is asked again goes on about the same place.
      if (/running low/.test(opening) && question === 'what is running low' && /^Only in Annex: /.test(text)) continue;
      // Two things count as wrong: a text without the figures, and one that begins with "Only",
      // which means that something was taken over. Asking back is accepted where the opening was
      // narrowed.
      if (!isAskedBack && (judge(text, figures(books)) !== 'answered' || /^Only/.test(text)))
        wrong.push(`${opening}? ${question}? ${text}`);
    }
    // Without days in the opening there is nothing for the next question to take over.
    if (!days) continue;
    const { text } = await ask('how much did adaeze sell', (await ask(opening)).id);
    // The days and the store are expected to stay, while the seller, the customer and the goods of
    // the opening are dropped: a new person begins a question of her own.
    const { money } = books.sold({ ...days, store: only?.store, seller: 'Adaeze' });
    // The right sum isn't enough here: the answer also has to begin by telling what it was limited
    // to, since the question didn't say it.
    if (judge(text, naira(money)) !== 'answered' || !/^Only/.test(text)) wrong.push(`${opening}? ${text}`);
  }
  expect(wrong).toEqual([]);
});

test('a fragment keeps what was asked, and a pronoun takes only what it points at', async () => {
  // The best day of last week as a span, worked out once because several talks refer to "that
  // day".
  const best = on(books.ranked('day', 'money', lastWeek)[0]?.name ?? '');
  // The name of the product with the most pieces sold under a choice, for talks that go on about
  // "it" or "those".
  const mostSold = (choice: Parameters<Books['sold']>[0]) => books.ranked('product', 'units', choice)[0]?.name;
  // Each entry has a talk and the figures of its last answer. The steps before it only set the
  // scene and aren't judged, so a wrong one shows only through what it does to the end.
  const talks: [string[], string[]][] = [
    [
      ['what was our best day last week', 'how much did ngozi sell that day'],
      naira(books.sold({ ...best, seller: 'Ngozi' }).money),
    ],
    [
      ['what did we spend last month', 'how much of it was for transport'],
      naira(books.spent({ ...november, category: 'Transport' })),
    ],
    [
      ['what did we spend last month', 'was it more than in october'],
      naira(books.spent(november), books.spent(october)),
    ],
    [
      ['how is ngozi doing this month', 'and samuel', 'who did better last month'],
      naira(...['Ngozi', 'Samuel'].map((seller) => books.sold({ ...november, seller }).money)),
    ],
    [
      ['how much did each shop make last month', 'which one spent more'],
      naira(...[main, annex].map((place) => books.spent({ ...november, ...place }))),
    ],
    [['what did we spend last month', 'on what'], naira(books.spent({ ...november, category: 'Transport' }))],
    [['what was our best day last week', 'how many sales was that'], count(books.sold(best).sales)],
    [
      ['who owes us the most', 'how much has he paid so far', 'what did he buy'],
      products(books.debts()[0]?.lines ?? []),
    ],
    [['diesel last month', 'and all expenses together'], naira(books.spent(november))],
    [['how much came in last week, and what went out'], naira(books.taken(lastWeek), books.spent(lastWeek))],
    [
      ['how much did samuel and ngozi sell last week', 'who sold more'],
      naira(Math.max(...['Samuel', 'Ngozi'].map((seller) => books.sold({ ...lastWeek, seller }).money))),
    ],
    [
      ['how much did samuel sell last week', 'and ngozi', 'both together'],
      naira(sum(['Samuel', 'Ngozi'], (seller) => books.sold({ ...lastWeek, seller }).money)),
    ],
    [['which day was best last week', 'how much'], naira(books.sold(best).money)],
    [
      ['which bags sold best last month', 'and shoes', 'how many of those are left', 'what profit did they bring'],
      naira(books.sold({ ...november, product: mostSold({ ...november, category: 'Shoes' }) }).profit),
    ],
    [
      ['which shop did better last week', 'what sold most there', 'how much of it was profit'],
      naira(books.sold({ ...lastWeek, ...main, product: mostSold({ ...lastWeek, ...main }) }).profit),
    ],
    [['who owes us the most', 'since when', 'what had they bought'], products(books.debts()[0]?.lines ?? [])],
    [['how many people owe us in annex', 'who owes the most', 'altogether'], [books.debts()[0]?.customer ?? '']],
    [
      ['how many people owe us in annex', 'who owes the most', 'only annex'],
      naira(books.debts(annex).find(({ customer }) => customer)?.due ?? 0),
    ],
    [
      ['how much came in by card and how much in cash last month'],
      naira(...['card', 'cash'].map((method) => books.taken({ ...november, method }))),
    ],
  ];
  for (const { ask: opening, only } of openings) {
    if (!only) continue;
    const { seller, customer, store, product } = only;
    // The days are replaced by this month and everything else that narrowed the opening stays.
    const { money, units } = books.sold({ ...thisMonth, ...only });
    // A talk that began with "how many" goes on in pieces, and one that began with "how much" in
    // money.
    talks.push([[opening, 'and this month?'], /many/.test(opening) ? count(units) : naira(money)]);
    // A pronoun brings along the person and nothing else: after the opening about perfume in
    // Annex, the sales of this seller today are expected for all goods, and in Main.
    if (seller) talks.push([[opening, 'how much did he sell today'], naira(books.sold({ ...today, seller }).money)]);
    if (customer)
      talks.push([[opening, 'how much has she spent with us altogether'], naira(books.sold({ customer }).money)]);
    // "There" stands for the store alone, so a seller or a category from the opening no longer
    // counts.
    if (store)
      talks.push([[opening, 'what did we sell there yesterday'], naira(books.sold({ ...yesterday, store }).money)]);
    if (product) talks.push([[opening, 'how many of them are left'], count(books.left({ product }))]);
  }
  const wrong: string[] = [];
  for (const [talk, figures] of talks) {
    let last: { id: number | null; text: string } = { id: null, text: '' };
    // One after the other, as each question needs the id that the answer before it gave.
    for (const question of talk) last = await ask(question, last.id);
    if (judge(last.text, figures) !== 'answered') wrong.push(`${talk.join('? ')}? ${last.text}`);
  }
  expect(wrong).toEqual([]);
});

test('what runs out is listed with how many are left, the fewest first', async () => {
  const { text } = await ask('what is running out');
  // Reads the number from each line of the list. It may be a word, as in "no units", which Number
  // can't read; that becomes 0.
  const left = [...text.matchAll(/^- .*: \*\*(\w+) units?\*\*$/gm)].map(([, units]) => Number(units) || 0);
  // A compare function is needed: without one, sort would go by text and put 10 before 9.
  const fewest = books
    .low()
    .map(({ units }) => units)
    .sort((a, b) => a - b);
  // The list is expected to stop after 12 lines, so the books are cut there too. With fewer than
  // that, all of them are compared.
  expect(left).toEqual(fewest.slice(0, 12));
});

// Each of these points back at something, and without a conversation id there is nothing it could
// point at. Guessing a product or a shop would be worse than asking for a fuller question.
test('what opens a conversation is not said to go on with something', async () => {
  for (const question of ['what sold best there', 'when did i order it', 'how many of them are left'])
    expect((await ask(question)).text).toMatch(/^I can’t answer that the way it is asked/);
});

// In these talks the last question could be read in more than one way, or asks for something not
// to be guessed at. A refusal is the only right end; asking "Whom do you mean" or "or altogether?"
// isn't enough here, though `judge` would take it as declined.
test('what may mean one of several things is not answered', async () => {
  for (const talk of [
    ['what did we spend last month', 'on what mostly', 'was it more than in october'],
    ['who did better last month, ngozi or samuel', 'how did they do this month'],
    ['is silk selling better than lace', 'how many are left'],
    ['how much did we sell yesterday', 'and on monday', 'which was best'],
    ['which of my staff is best this month', 'how much did they sell together'],
    ['who sold the most yesterday', 'how much was it', 'and today'],
    ['who are my top 3 customers', 'what do they buy'],
    ['how much did main spend on diesel', 'and annex', 'who spent more'],
    ['how much did we sell on friday', 'and the day before', 'and the day after'],
    ['which shop has the cheapest shoes'],
    ['best and worst seller this month'],
    ['which staff sold nothing this week'],
    ['total price of all bags'],
    ['best seller per category'],
    ['how did yesterday compare to last year'],
    ['which supplier is late', 'which order'],
  ]) {
    let last: { id: number | null; text: string } = { id: null, text: '' };
    for (const question of talk) last = await ask(question, last.id);
    // The talk stands on both sides and so can't fail by itself; it is there so that a failure
    // shows which talk it was, next to the text that came back.
    expect([...talk, last.text]).toEqual([...talk, expect.stringMatching(/^I can’t answer that/)]);
  }
});
