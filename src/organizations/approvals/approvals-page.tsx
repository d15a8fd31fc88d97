import { usePermissions } from '@/core/permissions/use-permissions';
import { useSiteContext } from '@/core/session/site-context';
import { refreshOf } from '@/pages/page';
import { TabbedPage } from '@/pages/tabbed-page';
import { useOrganizationApprovals } from '../queries';
import { PendingExpenses, PendingReturns } from './pending-lists';

/** Pending returns and expenses of all stores. */
export function OrganizationApprovalsPage() {
  const orgId = useSiteContext().orgId ?? 0;
  const { can } = usePermissions();
  const mayApproveReturns = can('approve_returns');
  const mayApproveExpenses = can('approve_expenses');
  const mayApprove = mayApproveReturns || mayApproveExpenses;
  const approvals = useOrganizationApprovals(orgId, mayApprove);

  const counts = approvals.data?.counts;
  return (
    <TabbedPage
      title="Pending Approvals"
      header={{ hideCart: true }}
      blocked={!mayApprove && 'You do not have permission to approve returns or expenses.'}
      refresh={refreshOf([approvals])}
      tabs={[
        mayApproveReturns && {
          label: 'returns',
          count: counts?.sale_returns,
          content: <PendingReturns orgId={orgId} approvals={approvals} />,
        },
        mayApproveExpenses && {
          label: 'expenses',
          count: counts?.expenses,
          content: <PendingExpenses orgId={orgId} approvals={approvals} />,
        },
      ]}
    />
  );
}
