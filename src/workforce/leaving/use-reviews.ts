import { useQueryClient } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { decideOn } from '@/core/requests/once/decide-as-seen';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { useDecisions } from '@/core/use-decisions';
import { useWriteReport } from '@/core/use-reported-write';
import type { LeaveDecision, LeaveRequest, LeaveReview } from '@/records/leave-request';
import type { PartnerExitRequest } from '@/records/partner-exit';
import { isOwnRemoval, latestLeaveRequests, latestPartnerExits, useExitAnswer, useLeaveReview } from './queries';

const REVIEWED = {
  approve: {
    title: 'Approved',
    message: 'Leave request approved. A future last day keeps the member occupying until that date.',
  },
  reject: { title: 'Rejected', message: 'Leave request rejected; member remains active.' },
};

const UPDATED = 'Partner governance request updated.';
const ANSWERED = {
  accept: { title: 'Accepted', message: UPDATED },
  decline: { title: 'Declined', message: UPDATED },
};

type Answer = keyof typeof ANSWERED;
const isAnswer = (decision: string): decision is Answer => decision in ANSWERED;

/** What was left blank isn't sent. */
const given = (review: LeaveReview): LeaveReview =>
  Object.fromEntries(
    Object.entries(review)
      .map(([name, text]) => [name, text.trim()])
      .filter(([, text]) => text),
  );

/** Answers the requests of members and of partners, one after the other. */
export function useReviews(orgId: number) {
  const cache = useQueryClient();
  const router = useRouter();
  const { refetchUser } = useLocalAuth();
  const report = useWriteReport();
  const review = useLeaveReview(orgId);
  const answer = useExitAnswer(orgId);

  /** Nobody but the partner themselves agrees to their removal, and they don't belong here any more. */
  async function leaveBusiness() {
    await refetchUser().catch(() => undefined);
    router.replace(APP_ROUTES.appIndex);
  }

  return useDecisions(
    async (item: LeaveRequest | PartnerExitRequest, decision: LeaveDecision | Answer, texts: LeaveReview = {}) => {
      if (!isAnswer(decision)) {
        const waiting = {
          read: () => latestLeaveRequests(cache, orgId),
          factsOf: ({ role, last_working_day, reason }: LeaveRequest) => [role, last_working_day, reason],
        };
        const send = () => review.mutateAsync({ request: item, decision, review: given(texts) });
        return report(() => decideOn(item, waiting, send), {
          done: REVIEWED[decision],
          failed: { title: 'Leave requests', message: `Unable to ${decision} leave request.` },
        });
      }
      const exitAnswer = { exit: item as PartnerExitRequest, decision };
      const waiting = {
        read: () => latestPartnerExits(cache, orgId),
        factsOf: ({ action, reason }: PartnerExitRequest) => [action, reason],
      };
      const isDone = await report(() => decideOn(exitAnswer.exit, waiting, () => answer.mutateAsync(exitAnswer)), {
        done: ANSWERED[decision],
        failed: { title: 'Partner exit', message: 'Unable to review partner exit.' },
      });
      if (isDone && isOwnRemoval(exitAnswer)) await leaveBusiness();
    },
  );
}
