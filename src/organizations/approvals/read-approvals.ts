import { fillGaps, type Reply } from '@/core/requests/fill-gaps';
import type { OrganizationApprovals } from '@/records/organization';

/** The backend may leave out empty lists and the counts. */
export function readApprovals(reply: Reply<OrganizationApprovals>): OrganizationApprovals {
  const sale_returns = reply?.sale_returns ?? [];
  const expenses = reply?.expenses ?? [];
  const counts = {
    sale_returns: sale_returns.length,
    expenses: expenses.length,
    total: sale_returns.length + expenses.length,
  };
  return { sale_returns, expenses, counts: fillGaps(counts, reply?.counts) };
}
