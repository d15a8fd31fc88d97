import type { FinanceHealth } from '@/records/insights';
import type { Data } from '../core/data';
import { percent, roundMoney, sum } from '../core/money';
import type { ReportScope } from './scope';
import { soldIn } from './sold';
import { operating, spentIn } from './spent';

/** Gross profit is revenue less cost of goods. Net profit also subtracts operating expenses. */
export function financeOf(data: Data, scope: ReportScope): FinanceHealth {
  const { sees } = scope;
  const sold = soldIn(data, scope);
  const revenue = sum(sold, (sale) => sale.revenue);
  const cost = sum(sold, (sale) => sale.cost);
  const expenses = sum(operating(data, spentIn(data, scope)), ({ amount }) => amount);
  const gross = roundMoney(revenue - cost);
  const net = roundMoney(gross - expenses);
  return {
    ...(sees.revenue && { revenue }),
    ...(sees.cost && { cost }),
    ...(sees.expenses && { operating_expenses: expenses }),
    ...(sees.profit && { gross_profit: gross, net_profit: net }),
    ...(sees.loss && { loss: Math.max(0, -net) }),
    ...(sees.margin && { gross_margin_pct: percent(gross, revenue) }),
    ...(sees.expenses && sees.revenue && { expense_to_revenue_pct: percent(expenses, revenue) }),
  };
}
