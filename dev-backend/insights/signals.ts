/*
 * Turns problems in stock, orders and expenses into cards for the user. Each rule looks for one
 * problem and returns the text of its card, or null if there is nothing to report. The function at
 * the end runs the rules that the caller has the right to, adds code and domain, and sorts the
 * cards. Stock figures come from results cached per scope, so the rules don't compute them again.
 */
import { formatPrice } from '@/core/formats/money';
import { counted } from '@/core/formats/text';
import type { FocusCard, InsightCapability } from '@/records/insights';
import type { Data } from '../core/data';
import { sum } from '../core/money';
import { expensesOf } from '../expenses/records';
import { names, type StockedVariant } from '../products/records';
import { agedStock, inventoryHealth } from './inventory';
import type { ReportScope } from './scope';
import { lateOrders } from './suppliers';

interface Rule {
  domain: string;
  /** Users need the right to these figures to see the card. */
  needs: InsightCapability;
  /**
   * Null means no card. The code and the domain are added by `signalsOf`.
   */
  find: (data: Data, scope: ReportScope) => Pick<FocusCard, 'title' | 'detail' | 'severity'> | null;
}

/** Names the first three, for example "Suede slippers, Velvet fabric, Enamel basin, 4 more". */
function listed(labels: readonly string[], all = labels.length): string {
  // `all` can exceed the number of labels if these are just a sample. With 8 labels and 12 in all,
  // three are named, followed by "9 more".
  const named = labels.slice(0, 3);
  return [...named, ...(all > named.length ? [`${all - named.length} more`] : [])].join(', ');
}

const labels = (goods: StockedVariant[]) => listed(goods.map(({ product, variant }) => names(product, variant).label));

/**
 * The key of a rule becomes the code of its card, and the order here decides between cards of
 * equal severity.
 */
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
      // The sample is cut short but sorted by units left, lowest first. So the three named are the
      // scarcest, and a variant with nothing left is in the sample whenever there is one. The
      // title and the "more" need the full count.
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
  late_orders: {
    domain: 'supplier',
    needs: 'supplier_metrics',
    find(data, scope) {
      // Covers orders from before the period too, so this can exceed the delayed shipments in the
      // supplier report.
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
  expenses_pending: {
    domain: 'expense',
    needs: 'expenses',
    find(data, scope) {
      // Looks at pending expenses of any date, not just of the period, as an old one still needs a
      // decision.
      const waiting = expensesOf({ data, ...scope }, scope.store).filter(({ status }) => status === 'pending');
      if (!waiting.length) return null;
      const total = formatPrice(
        sum(waiting, ({ amount }) => amount),
        scope.organization.currency,
      );
      const title = `${counted(waiting.length, 'expense waits', 'expenses wait')} for approval`;
      return { title, detail: `Together ${total}, which no report counts yet.`, severity: 'warning' };
    },
  },
};

/** The cards that say what needs attention, critical ones first. */
export function signalsOf(data: Data, scope: ReportScope): FocusCard[] {
  const cards = Object.entries(rules).flatMap(([code, { domain, needs, find }]) => {
    // Without the right, the rule is not even run.
    const found = scope.sees[needs] && find(data, scope);
    return found ? [{ code, domain, ...found }] : [];
  });
  const isCritical = ({ severity }: FocusCard) => Number(severity === 'critical');
  // Sorting is stable, so cards of equal severity keep the order of the rules.
  return cards.sort((a, b) => isCritical(b) - isCritical(a));
}
