import { useQueryClient } from '@tanstack/react-query';
import { useDecisions } from '@/core/use-decisions';
import { useWriteReport } from '@/core/use-reported-write';
import { EXPENSE_DECISIONS } from '@/expenses/expense-words';
import type { OrganizationApprovals, PendingExpense, PendingSaleReturn } from '@/records/organization';
import { RETURN_DECISIONS } from '@/sales/returns/return-words';
import { orgKeys } from '../queries';
import { readApprovals } from './read-approvals';

const DECISIONS = { sale_returns: RETURN_DECISIONS, expenses: EXPENSE_DECISIONS };

type Kind = keyof typeof DECISIONS;
type Decision = 'approve' | 'reject';

/** Approves or rejects items one after the other. An item leaves the list when its call has succeeded. */
export function useApprovalDecisions<Item extends PendingExpense | PendingSaleReturn>(
  orgId: number,
  kind: Kind,
  items: readonly Item[] | undefined,
  writes: Record<Decision, (item: Item) => Promise<unknown>>,
) {
  const cache = useQueryClient();
  const report = useWriteReport();
  // Without `counts`, `readApprovals` counts the items that are left.
  const removeFromList = ({ id }: Item) =>
    cache.setQueryData<OrganizationApprovals>(
      orgKeys.approvals(orgId),
      (known) => known && readApprovals({ ...known, [kind]: known[kind].filter((row) => row.id !== id), counts: null }),
    );
  return useDecisions(items, (item: Item, decision: Decision) =>
    report(() => writes[decision](item), { ...DECISIONS[kind][decision], next: () => removeFromList(item) }),
  );
}

export type Deciding = ReturnType<ReturnType<typeof useApprovalDecisions>>;
