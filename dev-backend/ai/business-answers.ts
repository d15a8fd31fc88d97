/*
 * Words the answers about what needs attention, what to restock and what profit was made. Each
 * function takes an Inquiry, gets its figures from the insights or the stock for the scope in it,
 * and passes a sentence, a list and the evidence to tell. Titles, details and names of places go
 * through plain before they join the Markdown. The functions share no state and write nothing.
 */
import { counted } from '@/core/formats/text';
import type { FocusCard } from '@/records/insights';
import type { Data } from '../core/data';
import { financeOf } from '../insights/finance';
import type { ReportScope } from '../insights/scope';
import { signalsOf } from '../insights/signals';
import { type Period, recently } from './period';
import { wantedGoods } from './restock';
import { type Answer, bold, from, moneyIn, plain, tell } from './wording';

/** What an answer in words of its own is made from. */
export interface Inquiry {
  data: Data;
  /** Its days are those of the period. */
  scope: ReportScope;
  /**
   * Sentences take their words from here but figures take their days from the scope, so the two
   * have to describe the same days.
   */
  period: Period;
  /** Of which store or stores: "Main", "all your stores". */
  place: string;
}

/**
 * plain is applied inside bold, so that the marks which bold adds do not go through plain
 * themselves.
 */
const cardLine = ({ title, detail }: FocusCard) => `${bold(plain(title))}: ${plain(detail)}`;

export function aboutAttention({ data, scope, place }: Inquiry): Answer {
  const cards = signalsOf(data, scope);
  if (!cards.length) return tell(`Nothing needs your attention in ${plain(place)} right now.`);
  return tell(`${counted(cards.length, 'thing needs', 'things need')} a look in ${plain(place)}:`, {
    list: cards.map(cardLine),
    evidence: from('Focus now', ['focus_cards', 'Things to look at', cards.length]),
  });
}

/**
 * Limits the lines of the list; the counts in the sentence and the evidence still cover all goods
 * that are low.
 */
const shownGoods = 6;

export function aboutRestocking({ data, scope, place }: Inquiry): Answer {
  const low = wantedGoods(data, scope.stores, scope.now);
  // Stock can fall below zero, and such goods count as sold out too.
  const gone = low.filter(({ left }) => left <= 0).length;
  const evidence = from(
    'Stock right now',
    ['low_stock_count', 'Low on stock', low.length],
    ['sold_out_count', 'Sold out', gone],
  );
  if (!low.length) return tell(`Nothing is low on stock in ${plain(place)}.`, { evidence });
  // Goods with nothing left to order stay in the count but get no line. If 9 are low and 2 of them
  // need no order, 7 remain, 6 are shown, and the hint about the others appears because 9 is more
  // than 6.
  const shown = low.filter(({ quantity }) => quantity > 0).slice(0, shownGoods);
  // The store is named only in answers about all stores, where the lines can come from different
  // ones.
  const storeOf = (id: number) => (scope.store === null ? ` (${plain(data.stores.get(id)?.name ?? '')})` : '');
  return tell(
    `${bold(counted(low.length, 'product'))} ${low.length === 1 ? 'is' : 'are'} low on stock in ${plain(place)}${gone ? `, ${bold(gone)} sold out` : ''}.` +
      (shown.length ? ' What to order for the next month, the best sellers first:' : ' Enough of it is on its way.'),
    {
      list: shown.map(({ store, title, left, sold, coming, quantity }) => {
        // With 0 left, 12 sold and 5 coming, this reads "none left, 12 sold in 30 days, 5 on the
        // way".
        const stock = `${left > 0 ? left : 'none'} left, ${sold} sold in 30 days${coming ? `, ${coming} on the way` : ''}`;
        return `${plain(title)}${storeOf(store)}: ${bold(quantity)} (${stock})`;
      }),
      next: low.length > shown.length ? 'The others are in the list of low stock, which Home opens.' : undefined,
      evidence,
    },
  );
}

export function aboutProfit({ data, scope, period, place }: Inquiry): Answer {
  const money = moneyIn(scope.organization.currency);
  // A second profit is given only for a period that is still running. Its days replace those of
  // the scope, while the stores and the rest stay the same.
  const lately = period.words === 'so far' && recently(scope.last);
  const { revenue, cost, operating_expenses, net_profit, gross_profit } = financeOf(data, scope);
  const net = Number(net_profit);
  // The word carries the sign, so a net of -1200 reads as a loss of 1200. Exactly zero counts as a
  // profit.
  const made = net < 0 ? `You lost ${bold(money(-net))}` : `You made a profit of ${bold(money(net))}`;
  return tell(`${made} in ${plain(place)} ${period.words}.`, {
    list: [
      revenue !== undefined && `Sold: ${money(revenue)}`,
      cost !== undefined && `What the goods had cost: ${money(cost)}`,
      `Gross profit: ${money(gross_profit)}`,
      operating_expenses !== undefined && `Running the business: ${money(operating_expenses)}`,
      lately && `Profit ${lately.words}: ${money(financeOf(data, { ...scope, ...lately }).net_profit)}`,
    ],
    evidence: from(`Finance ${period.words}`, ['net_profit', 'Net profit', money(net)]),
  });
}
