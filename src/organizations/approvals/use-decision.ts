import { useQueryClient } from '@tanstack/react-query';
import { useDecisions } from '@/core/use-decisions';
import { useWriteReport } from '@/core/use-reported-write';
import { EXPENSE_DECISIONS } from '@/expenses/expense-words';
import type { OrganizationApprovals } from '@/records/organization';
import { RETURN_DECISIONS } from '@/sales/returns/return-words';
import { orgKeys } from '../queries';

const DECISIONS = { sale_returns: RETURN_DECISIONS, expenses: EXPENSE_DECISIONS };

type Kind = keyof typeof DECISIONS;
type Decision = 'approve' | 'reject';

function without(approvals: OrganizationApprovals, kind: Kind, id: number): OrganizationApprovals {
  const { counts } = approvals;
  return {
    ...approvals,
    [kind]: approvals[kind].filter((item) => item.id !== id),
    counts: { ...counts, total: counts.total - 1, [kind]: counts[kind] - 1 },
  };
}

/** Decides on one after the other. What is decided leaves the list at once, however slow the line. */
export function useDecision<Item extends { id: number }>(
  orgId: number,
  kind: Kind,
  writes: Record<Decision, (item: Item) => Promise<unknown>>,
) {
  const cache = useQueryClient();
  const report = useWriteReport();
  return useDecisions((item: Item, decision: Decision) =>
    report(async () => {
      await writes[decision](item);
      cache.setQueryData<OrganizationApprovals>(
        orgKeys.approvals(orgId),
        (approvals) => approvals && without(approvals, kind, item.id),
      );
    }, DECISIONS[kind][decision]),
  );
}

export type Deciding = ReturnType<ReturnType<typeof useDecision>>;
