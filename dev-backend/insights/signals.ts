import dayjs from 'dayjs';
import { formatPrice } from '@/core/formats/money';
import { counted } from '@/core/formats/text';
import type { FocusCard, InsightCapability } from '@/records/insights';
import type { Data } from '../core/data';
import { dayIn, dayMs, daysAfter } from '../core/days';
import { sum } from '../core/money';
import { expensesIn } from '../expenses/figures';
import { billsOf } from '../expenses/setup';
import { names, type StockedVariant } from '../products/records';
import { financeOf } from './finance';
import { agedStock, inventoryHealth } from './inventory';
import type { ReportScope } from './scope';
import { debtsIn, salesIn, soldIn } from './sold';
import { lateOrders } from './suppliers';

interface Rule {
  domain: string;
  /** Only whoever may see these figures hears of it. */
  needs: InsightCapability;
  find: (data: Data, scope: ReportScope) => Pick<FocusCard, 'title' | 'detail' | 'severity'> | null;
}

/** The first few by name, and how many more there are. */
function listed(labels: readonly string[], all = labels.length): string {
  const named = labels.slice(0, 3);
  return [...named, ...(all > named.length ? [`${all - named.length} more`] : [])].join(', ');
}

const labels = (goods: StockedVariant[]) => listed(goods.map(({ product, variant }) => names(product, variant).label));

/** How many days ahead somebody is reminded of a bill. */
const billDays = 3;
/** Below this number of sales, fewer of them may be chance. */
const fewSales = 10;

const rules: Record<string, Rule> = {
  expired_stock: {
    domain: 'inventory',
    needs: 'operations',
    find(data, scope) {
      const { expired } = agedStock(data, scope);
      if (!expired.length) return null;
      const title = `${counted(expired.length, 'product has', 'products have')} expired`;
      return { title, detail: `Take off the shelf: ${labels(expired)}.`, severity: 'critical' };
    },
  },
  low_stock: {
    domain: 'inventory',
    needs: 'operations',
    find(data, scope) {
      const { low_stock_count: low, low_stock_sample: sample = [] } = inventoryHealth(data, scope);
      if (!low) return null;
      const left = sample.map(({ product_title, available_qty }) => `${product_title} (${available_qty} left)`);
      return {
        title: `${counted(low, 'product runs', 'products run')} low`,
        detail: `Restock ${listed(left, low)}.`,
        severity: sample.some(({ available_qty }) => available_qty <= 0) ? 'critical' : 'warning',
      };
    },
  },
  expiring_stock: {
    domain: 'inventory',
    needs: 'operations',
    find(data, scope) {
      const { expiring } = agedStock(data, scope);
      if (!expiring.length) return null;
      const title = `${counted(expiring.length, 'product expires', 'products expire')} soon`;
      return { title, detail: `Sell first: ${labels(expiring)}.`, severity: 'warning' };
    },
  },
  loss: {
    domain: 'finance',
    needs: 'loss',
    find(data, scope) {
      const { loss } = financeOf(data, scope);
      if (!loss) return null;
      const detail = `Goods and expenses cost ${formatPrice(loss, scope.organization.currency)} more than sales brought in.`;
      return { title: 'This period ends with a loss', detail, severity: 'warning' };
    },
  },
  /** Against as many days before, up to the same hour. */
  falling_sales: {
    domain: 'sales',
    needs: 'sales',
    find(data, scope) {
      const { first, last, now } = scope;
      const days = (Date.parse(last) - Date.parse(first)) / dayMs + 1;
      const before = { ...scope, first: daysAfter(first, -days), last: daysAfter(last, -days) };
      const hour = new Date(Date.parse(now) - days * dayMs).toISOString();
      const earlier = salesIn(data, before).filter(({ sold_at }) => sold_at <= hour).length;
      const sales = soldIn(data, scope).length;
      if (earlier < fewSales || sales > earlier * 0.8) return null;
      return {
        title: `Sales fell by ${Math.round((1 - sales / earlier) * 100)}%`,
        detail: `${counted(sales, 'sale')} in ${counted(days, 'day')}, after ${earlier} in as many days before.`,
        severity: 'warning',
      };
    },
  },
  debts_due: {
    domain: 'sales',
    needs: 'revenue',
    find(data, scope) {
      const debts = debtsIn(data, scope);
      if (!debts.length) return null;
      const owed = formatPrice(
        sum(debts, ({ due }) => due),
        scope.organization.currency,
      );
      const title = `Customers owe ${owed}`;
      return {
        title,
        detail: `${counted(debts.length, 'sale is', 'sales are')} not paid in full.`,
        severity: 'warning',
      };
    },
  },
  late_orders: {
    domain: 'supplier',
    needs: 'supplier_metrics',
    find(data, scope) {
      const late = lateOrders(data, scope);
      if (!late.length) return null;
      const title = `${counted(late.length, 'order is', 'orders are')} late`;
      const days = counted(scope.delayedDays, 'day');
      return {
        title,
        detail: `Ordered more than ${days} ago, and not here yet: ${listed(late.map(({ reference }) => reference))}.`,
        severity: 'warning',
      };
    },
  },
  returns_pending: {
    domain: 'sales',
    needs: 'sales',
    find(data, { stores }) {
      const waiting = data.returns.filter(({ status, store }) => status === 'pending' && stores.includes(store));
      if (!waiting.length) return null;
      const title = `${counted(waiting.length, 'return waits', 'returns wait')} for approval`;
      return { title, detail: 'The customers get nothing back until somebody decides.', severity: 'warning' };
    },
  },
  expenses_pending: {
    domain: 'expense',
    needs: 'expenses',
    find(data, scope) {
      const waiting = expensesIn({ data, ...scope }, scope.store).filter(({ status }) => status === 'pending');
      if (!waiting.length) return null;
      const total = formatPrice(
        sum(waiting, ({ amount }) => amount),
        scope.organization.currency,
      );
      const title = `${counted(waiting.length, 'expense waits', 'expenses wait')} for approval`;
      return { title, detail: `Together ${total}, which no report counts yet.`, severity: 'warning' };
    },
  },
  bills_due: {
    domain: 'expense',
    needs: 'expenses',
    find(data, scope) {
      const until = daysAfter(dayIn(scope.organization.timezone, scope.now), billDays);
      const due = billsOf({ data, ...scope }, scope.store).filter(({ next_due_date }) => next_due_date <= until);
      if (!due.length) return null;
      const title = `${counted(due.length, 'bill is', 'bills are')} due soon`;
      return {
        title,
        detail: `${listed(due.map((bill) => `${bill.title} on ${dayjs(bill.next_due_date).format('D MMM')}`))}.`,
        severity: 'info',
      };
    },
  },
};

/** What deserves a look, the most urgent first. Each keeps its code, whatever its words. */
export function signalsOf(data: Data, scope: ReportScope): FocusCard[] {
  const cards = Object.entries(rules).flatMap(([code, { domain, needs, find }]) => {
    const found = scope.sees[needs] && find(data, scope);
    return found ? [{ code, domain, ...found }] : [];
  });
  const isCritical = ({ severity }: FocusCard) => Number(severity === 'critical');
  return cards.sort((a, b) => isCritical(b) - isCritical(a));
}
