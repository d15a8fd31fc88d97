import { useDecisions } from '@/core/use-decisions';
import { useWriteReport } from '@/core/use-reported-write';
import type { LeaveDecision, LeaveRequest, LeaveReview } from '@/records/leave-request';
import type { PartnerExitRequest } from '@/records/partner-exit';
import { useExitDecision, useLeaveReview } from './queries';

const EXIT_UPDATED = 'Partner governance request updated.';
const DONE = {
  approve: {
    title: 'Approved',
    message: 'Leave request approved. A future last day keeps the member occupying until that date.',
  },
  reject: { title: 'Rejected', message: 'Leave request rejected; member remains active.' },
  accept: { title: 'Accepted', message: EXIT_UPDATED },
  decline: { title: 'Declined', message: EXIT_UPDATED },
};

const withoutBlanks = (review: LeaveReview): LeaveReview =>
  Object.fromEntries(
    Object.entries(review)
      .map(([name, text]) => [name, text.trim()])
      .filter(([, text]) => text),
  );

/** Sends the decisions on requests to leave: approve or reject for members, accept or decline for partners. */
export function useReviews(orgId: number, requests: (LeaveRequest | PartnerExitRequest)[]) {
  const report = useWriteReport();
  const { mutateAsync: reviewLeave } = useLeaveReview(orgId);
  const { mutateAsync: decideExit } = useExitDecision(orgId);

  return useDecisions(requests, ({ id }, decision: LeaveDecision | 'accept' | 'decline', review: LeaveReview = {}) => {
    const done = DONE[decision];
    if (decision === 'accept' || decision === 'decline') {
      const failed = { title: 'Partner exit', message: 'Unable to review partner exit.' };
      return report(() => decideExit({ id, decision }), { done, failed });
    }
    const failed = { title: 'Leave requests', message: `Unable to ${decision} leave request.` };
    return report(() => reviewLeave({ id, decision, review: withoutBlanks(review) }), { done, failed });
  });
}
