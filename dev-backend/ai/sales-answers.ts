/*
 * Turns the reports on sales, payments, debts and profit into short written answers. Each answer
 * takes the data, the scope and the money formatter from the inquiry, asks a report for its
 * figures and hands a leading sentence to tell, mostly with a list and evidence. Except for
 * profit, an empty result returns early with a sentence of its own.
 */
import { counted, formatTitle } from '@/core/formats/text';
import { grants } from '../core/access';
import { sum } from '../core/money';
import { financeOf } from '../insights/finance';
import { salesReport } from '../insights/sales';
import { debtsIn, soldIn } from '../insights/sold';
import { fullName } from '../users/person';
import type { Inquiry } from './inquiry';
import { type Answer, bold, change, from, plain, tell } from './wording';

const goods = ({ title = '', units = 0 }) => `${plain(title)}: ${bold(counted(units, 'unit'))}`;

export function aboutSales({ data, scope, period, earlier, money }: Inquiry): Answer {
  const { summary = {}, top_products: [best] = [] } = salesReport(data, scope);
  const { sales_count = 0, net_revenue, average_order_value, returns_count } = summary;
  const source = `Sales ${period.words}`;
  // Both have to be missing: with no completed sale but a net revenue of -20, the full answer is
  // still given. Where the report leaves revenue out, Number gives NaN and the count alone
  // decides.
  if (!sales_count && !Number(net_revenue)) {
    return tell(`No sale was completed ${period.words}.`, {
      evidence: from(source, ['sales_count', 'Completed sales', 0]),
    });
  }
  const before = earlier && salesReport(data, earlier.scope).summary;
  const isMoney = scope.sees.revenue;
  // Both figures have to be of the same kind, so revenue is compared with revenue where the scope
  // shows it, and otherwise the number of sales with that of the earlier period. Without an
  // earlier report the second one is 0.
  const [now, then] = isMoney
    ? [Number(net_revenue), Number(before?.net_revenue ?? 0)]
    : [sales_count, before?.sales_count ?? 0];
  const pending = soldIn(data, scope).filter(({ totals }) => totals.status === 'active').length;
  const sold = isMoney ? `You sold ${bold(money(net_revenue))}` : `You completed ${bold(counted(sales_count, 'sale'))}`;
  return tell(`${sold} in all ${period.words}${change(now, then, earlier?.words)}.`, {
    list: [
      isMoney && `Completed sales: ${bold(sales_count)}, ${money(average_order_value)} each on average`,
      pending > 0 && `Pending: ${bold(counted(pending, 'sale'))}`,
      returns_count && `Sales with returned goods: ${bold(returns_count)}`,
      best && `Most wanted: ${goods(best)}`,
    ],
    evidence: from(source, isMoney && ['net_revenue', 'Net revenue', money(net_revenue)], [
      'sales_count',
      'Completed sales',
      sales_count,
    ]),
  });
}

export function aboutBestSellers({ data, scope, period, money }: Inquiry): Answer {
  // The order of the report is kept, so the first row is both the headline and the top of the
  // list.
  const best = (salesReport(data, scope).top_products ?? []).slice(0, 5);
  const [first] = best;
  if (!first) return tell(`Nothing was sold ${period.words}.`);
  return tell(`${bold(plain(first.title ?? ''))} sold best ${period.words}.`, {
    list: best.map((row) => `${goods(row)}${row.revenue === undefined ? '' : `, ${money(row.revenue)}`}`),
  });
}

/** Cash, transfers and cards: the till is counted by them in the evening. */
export function aboutPayments({ data, scope, period, money }: Inquiry): Answer {
  const methods = salesReport(data, scope).breakdowns?.by_payment_method ?? [];
  if (!methods.length) return tell(`No sale was paid ${period.words}.`);
  return tell(`This is how customers paid for what you sold ${period.words}:`, {
    list: methods.map(({ method, amount }) => `${formatTitle(method)}: ${bold(money(amount))}`),
  });
}

export function aboutDebts({ data, scope, money }: Inquiry): Answer {
  // The list below takes the first five, so the largest have to come first. The total and the
  // count still cover all: of seven debts, five are listed and seven are counted.
  const open = debtsIn(data, scope).sort((a, b) => b.due - a.due);
  if (!open.length) return tell('Nobody owes you anything: every sale is paid in full.');
  const total = money(sum(open, ({ due }) => due));
  // The name is added only for a customer on record and a reader with the right to view customers;
  // otherwise the line has just the sale's reference and the amount.
  const buyer = (id: number | null) => {
    const customer = data.customers.get(id);
    return customer && grants(scope.standing, 'customer.view') ? `, ${plain(fullName(customer))}` : '';
  };
  return tell(`Customers owe you ${bold(total)} for ${counted(open.length, 'sale')}. The largest debts:`, {
    list: open.slice(0, 5).map(({ sale, due }) => `${sale.sale_ref}${buyer(sale.customer)}: ${bold(money(due))}`),
    next: 'Open a sale in the history to take its payment.',
    evidence: from('Sales that are not paid in full', ['amount_due', 'Owed by customers', total]),
  });
}

export function aboutProfit({ data, scope, period, money }: Inquiry): Answer {
  const { revenue, cost, operating_expenses, net_profit, gross_profit } = financeOf(data, scope);
  const net = Number(net_profit);
  // The sentence says "lost" and drops the sign, so -120 reads as a loss of 120, while the
  // evidence keeps the minus. Exactly 0 counts as a profit.
  const made = net < 0 ? `You lost ${bold(money(-net))}` : `You made a profit of ${bold(money(net))}`;
  return tell(`${made} ${period.words}.`, {
    list: [
      revenue !== undefined && `Sold: ${money(revenue)}`,
      cost !== undefined && `What the goods had cost: ${money(cost)}`,
      `Gross profit: ${money(gross_profit)}`,
      operating_expenses !== undefined && `Running the business: ${money(operating_expenses)}`,
    ],
    evidence: from(`Finance ${period.words}`, ['net_profit', 'Net profit', money(net)]),
  });
}
