import { usePermissions } from '@/core/permissions/use-permissions';
import { useSiteContext } from '@/core/session/site-context';
import { EmptyState } from '@/design/states/empty-message';
import { ForbiddenState } from '@/design/states/state-view';
import { DataPage } from '@/pages/data-page';
import { InsteadOfData } from '@/pages/instead-of-data';
import { canReviewLeaveRequest } from '../governance-rules';
import { isPendingLeaveStatus, pendingLeaveRequests } from '../leave-selection';
import { LeaveReviewCard } from './leave-review-card';
import { PartnerExitCard } from './partner-exit-card';
import { useLeaveRequests, usePartnerExits } from './queries';
import { useReviews } from './use-reviews';

/** Leaders approve or reject the requests to leave the organization. */
export function OrganizationResignationsPage() {
  const orgId = useSiteContext().orgId ?? 0;
  const mayReview = canReviewLeaveRequest(usePermissions().role ?? '');
  const requests = useLeaveRequests(orgId, mayReview);
  const exits = usePartnerExits(orgId, mayReview);
  const pendingRequests = pendingLeaveRequests(requests.data);
  const pendingExits = (exits.data ?? []).filter(({ status }) => isPendingLeaveStatus(status));
  const deciding = useReviews(orgId, [...pendingRequests, ...pendingExits]);
  return (
    <DataPage
      title="Leave Requests"
      header={{ hideCart: true }}
      query={requests}
      also={[exits]}
      blocked={
        !mayReview && (
          <ForbiddenState
            title="Org leaders only"
            description="Leave-request review is limited to Owner and Partner."
          />
        )
      }
    >
      {() => (
        <>
          {pendingRequests.map((item) => (
            <LeaveReviewCard key={`leave-${item.id}`} item={item} {...deciding(item)} />
          ))}
          {pendingRequests.length ? null : <EmptyState message="No pending leave requests." />}
          {exits.data ? null : <InsteadOfData query={exits} />}
          {pendingExits.map((exit) => (
            <PartnerExitCard key={`exit-${exit.id}`} exit={exit} {...deciding(exit)} />
          ))}
        </>
      )}
    </DataPage>
  );
}
