import { counted } from '@/core/formats/text';
import type { FocusCard } from '@/records/insights';
import { expensesReport } from '../insights/expenses';
import { overviewReport } from '../insights/overview';
import { signalsOf } from '../insights/signals';
import { lateOrders, suppliersReport } from '../insights/suppliers';
import type { Inquiry } from './inquiry';
import { wantedGoods } from './restock';
import { type Answer, bold, change, from, plain, tell } from './wording';

const cardLine = ({ title, detail }: FocusCard) => `${bold(plain(title))}: ${plain(detail)}`;

export function aboutAttention({ data, scope, place }: Inquiry): Answer {
  const cards = signalsOf(data, scope);
  if (!cards.length) return tell(`Nothing needs your attention in ${plain(place)} right now.`);
  return tell(`${counted(cards.length, 'thing needs', 'things need')} a look in ${plain(place)}:`, {
    list: cards.map(cardLine),
    evidence: from('Focus now', ['focus_cards', 'Things to look at', cards.length]),
  });
}

const shownGoods = 6;

export function aboutRestocking({ data, scope }: Inquiry): Answer {
  const low = wantedGoods(data, scope.stores, scope.now);
  const gone = low.filter(({ left }) => left <= 0).length;
  const evidence = from(
    'Stock right now',
    ['low_stock_count', 'Low on stock', low.length],
    ['sold_out_count', 'Sold out', gone],
  );
  if (!low.length) return tell('Nothing is low on stock.', { evidence });
  const shown = low.filter(({ quantity }) => quantity > 0).slice(0, shownGoods);
  const storeOf = (id: number) => (scope.store === null ? ` (${plain(data.stores.get(id)?.name ?? '')})` : '');
  return tell(
    `${bold(counted(low.length, 'product'))} ${low.length === 1 ? 'is' : 'are'} low on stock${gone ? `, ${bold(gone)} sold out` : ''}.` +
      (shown.length ? ' What to order for the next month, the best sellers first:' : ' Enough of it is on its way.'),
    {
      list: shown.map(({ store, title, left, sold, coming, quantity }) => {
        const stock = `${left > 0 ? left : 'none'} left, ${sold} sold in 30 days${coming ? `, ${coming} on the way` : ''}`;
        return `${plain(title)}${storeOf(store)}: ${bold(quantity)} (${stock})`;
      }),
      next: low.length > shown.length ? 'The others are in the list of low stock, which Home opens.' : undefined,
      evidence,
    },
  );
}

export function aboutExpenses({ data, scope, period, earlier, money }: Inquiry): Answer {
  const { summary, by_category } = expensesReport(data, scope);
  const before = earlier && expensesReport(data, earlier.scope);
  const total = Number(summary.total);
  const evidence = from(
    `Approved expenses ${period.words}`,
    ['total', 'Spent', money(total)],
    ['count', 'Expenses', summary.count ?? 0],
  );
  if (!total) return tell(`No expense was approved ${period.words}.`, { evidence });
  const largest = summary.largest_expense;
  return tell(
    `You spent ${bold(money(total))} ${period.words}${change(total, Number(before?.summary.total ?? 0), earlier?.words)}.`,
    {
      list: [
        ...by_category.slice(0, 4).map(({ category_id, category_name, amount }) => {
          const was = before?.by_category.find((row) => row.category_id === category_id)?.amount ?? 0;
          const step = was === amount ? ', as before' : `, after ${money(was)}`;
          return `${plain(category_name)}: ${bold(money(amount))}${before ? step : ''}`;
        }),
        largest && `The largest: ${plain(largest.title)}, ${money(largest.amount)}`,
      ],
      evidence,
    },
  );
}

export function aboutSuppliers({ data, scope, period, money }: Inquiry): Answer {
  const { summary = {}, top_suppliers = [] } = suppliersReport(data, scope);
  const late = lateOrders(data, scope);
  const orders = summary.purchase_orders_count ?? 0;
  const days = summary.average_delivery_days;
  return tell(
    late.length
      ? `${bold(counted(late.length, 'order'))} should be here by now. Ask the supplier when the goods come.`
      : 'No order is late, so there is nothing to review.',
    {
      list: [
        ...late.slice(0, 5).map(({ reference, supplier }) => {
          return `${reference} from ${plain(data.organizations.get(supplier)?.name ?? '')} is late`;
        }),
        `Sent ${period.words}: ${bold(counted(orders, 'order'))}${orders ? `, of which ${summary.open_purchase_orders ?? 0} still open` : ''}`,
        days != null && `Goods take ${days} days to arrive on average`,
        ...top_suppliers.slice(0, 3).map(({ supplier_name = '', purchase_orders, purchase_value }) => {
          const worth = purchase_value === undefined ? '' : `, ${money(purchase_value)}`;
          return `${plain(supplier_name)}: ${counted(purchase_orders ?? 0, 'order')}${worth}`;
        }),
      ],
      evidence: [
        ...from('Purchase orders right now', ['late_orders', 'Late orders', late.length]),
        ...from(`Purchase orders ${period.words}`, ['purchase_orders_count', 'Orders', orders]),
      ],
    },
  );
}

export function aboutStores({ data, scope, period, money, place }: Inquiry): Answer {
  if (scope.store !== null) {
    return tell(`Here I look at ${plain(place)} alone. Ask me from the insights of all stores to compare them.`);
  }
  const stores = (overviewReport(data, scope).store_comparison ?? []).toSorted(
    (a, b) => Number(b.net_revenue ?? b.sales_count ?? 0) - Number(a.net_revenue ?? a.sales_count ?? 0),
  );
  const [best] = stores;
  if (!best || stores.length < 2) return tell('You have one store, so there is nothing to compare it with.');
  return tell(`${bold(plain(best.store_name))} sold the most ${period.words}.`, {
    list: stores.map(({ store_name, net_revenue, sales_count, low_stock_count }) => {
      const figures = [
        net_revenue !== undefined && bold(money(net_revenue)),
        sales_count !== undefined && counted(sales_count, 'completed sale'),
        low_stock_count !== undefined && `${low_stock_count} low on stock`,
      ];
      return `${plain(store_name)}: ${figures.filter(Boolean).join(', ')}`;
    }),
  });
}
