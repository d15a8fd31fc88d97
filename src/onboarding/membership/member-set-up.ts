import { useEffect, useState } from 'react';
import { api } from '@/core/requests/api';
import { isNoReply } from '@/core/requests/api-error';
import type { MemberOnboardingStatus } from '@/records/invitation';

const PATH = '/employees/onboarding/';

type Step = { action: 'accept_policies' | 'confirm_profile' | 'complete' };

export const isSetUpComplete = (status?: MemberOnboardingStatus | null) =>
  Boolean(status?.completed_at || status?.is_complete);

/** Of a confirmed profile the status says nothing; that can be sent again. */
const isDone = ({ action }: Step, status: MemberOnboardingStatus) =>
  action === 'accept_policies'
    ? Boolean(status.policies_accepted_at)
    : action === 'complete' && isSetUpComplete(status);

/** Takes the new member a step on. Without an answer, the status tells whether it was taken. */
export async function advance(step: Step): Promise<void> {
  try {
    await api.post(PATH, step);
  } catch (error) {
    const look = () => api.get<MemberOnboardingStatus>(PATH, { quiet: 'all' }).catch(() => null);
    const now = isNoReply(error) ? await look() : null;
    if (!now || !isDone(step, now)) throw error;
  }
}

/** How far the new member has come, read once when a page of the set-up opens. Null: it could not be read. */
export function useMemberSetUp() {
  const [status, setStatus] = useState<MemberOnboardingStatus | null>();
  useEffect(() => {
    void api
      .get<MemberOnboardingStatus>(PATH)
      .catch(() => null)
      .then(setStatus);
  }, []);
  return { status, isLoading: status === undefined };
}
