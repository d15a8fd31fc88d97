import type { ReactNode } from 'react';
import { useAppSettings } from '@/core/display-settings';
import { aliasDate } from '@/core/formats/dates';
import { formatPrice } from '@/core/formats/money';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { EmptyState } from '@/design/states/empty-state';
import { useApproveExpense, useRejectExpense } from '@/expenses/queries';
import { InsteadOfData } from '@/pages/instead-of-data';
import type { PageQuery } from '@/pages/page';
import { TabContent } from '@/pages/tabbed-page';
import type { OrganizationApprovals, PendingSaleReturn } from '@/records/organization';
import { useApproveSaleReturnAction, useRejectSaleReturnAction } from '@/sales/changes';
import { REFUND_ALONE } from '@/sales/returns/return-words';
import { ApprovalCard } from './approval-card';
import { useApprovalDecisions } from './use-approval-decisions';

interface PendingListProps {
  orgId: number;
  approvals: PageQuery<OrganizationApprovals>;
}

export function PendingReturns({ orgId, approvals }: PendingListProps) {
  const approval = useApproveSaleReturnAction();
  const rejection = useRejectSaleReturnAction();
  const idsOf = ({ id, sale, store }: PendingSaleReturn) => ({ storeId: store.id, saleId: sale.id, returnId: id });
  const deciding = useApprovalDecisions(orgId, 'sale_returns', approvals.data?.sale_returns, {
    approve: (item) => approval.mutateAsync(idsOf(item)),
    reject: (item) => rejection.mutateAsync(idsOf(item)),
  });
  return (
    <PendingList
      approvals={approvals}
      items={approvals.data?.sale_returns}
      empty="No pending sale returns across your stores."
      row={(item) => {
        const { sale, store, created_at, quantity, return_conditions, created_by, note } = item;
        return (
          <ApprovalCard
            title={sale.title || sale.sale_ref || `Sale #${sale.id}`}
            facts={[
              [store.name, sale.sale_ref, aliasDate(created_at, true)],
              [quantity ? `${quantity} unit(s)` : REFUND_ALONE, return_conditions?.join(', ')],
            ]}
            requester={created_by}
            note={note}
            deciding={deciding(item)}
            openButton={{ label: 'Sale', onPress: () => goTo(workspaceRoutes.sale(sale.id, store.id)) }}
          />
        );
      }}
    />
  );
}

export function PendingExpenses({ orgId, approvals }: PendingListProps) {
  const { currency } = useAppSettings();
  const approval = useApproveExpense(orgId);
  const rejection = useRejectExpense(orgId);
  const deciding = useApprovalDecisions(orgId, 'expenses', approvals.data?.expenses, {
    approve: ({ id }) => approval.mutateAsync({ expenseId: id }),
    reject: ({ id }) => rejection.mutateAsync({ expenseId: id, notes: 'Rejected from Approvals' }),
  });
  return (
    <PendingList
      approvals={approvals}
      items={approvals.data?.expenses}
      empty="No pending expenses waiting for approval."
      row={(item) => (
        <ApprovalCard
          title={item.title}
          amount={formatPrice(item.amount || 0, item.currency || currency)}
          facts={[
            [item.store?.name ?? 'All stores', aliasDate(item.created_at, true)],
            [item.category, item.vendor],
          ]}
          requester={item.created_by}
          note={item.note}
          deciding={deciding(item)}
          openButton={{ label: 'Open', onPress: () => goTo(workspaceRoutes.expense(item.id)) }}
        />
      )}
    />
  );
}

interface PendingListRows<Item> {
  approvals: PageQuery;
  items?: Item[];
  empty: string;
  row: (item: Item) => ReactNode;
}

function PendingList<Item extends { id: number }>({ approvals, items = [], empty, row }: PendingListRows<Item>) {
  return (
    <TabContent rows={items} row={row}>
      {approvals.data === undefined ? <InsteadOfData query={approvals} /> : null}
      {approvals.data !== undefined && items.length === 0 ? (
        <EmptyState icon="check-circle-outline" title={empty} description="" />
      ) : null}
    </TabContent>
  );
}
