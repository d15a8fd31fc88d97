import { useEffect, useState } from 'react';
import { api } from '@/core/requests/api';
import type { MemberOnboardingStatus } from '@/records/invitation';

const PATH = '/employees/onboarding/';

type Step = { action: 'accept_policies' | 'confirm_profile' | 'complete' };

export const isSetUpComplete = (status?: MemberOnboardingStatus | null) =>
  Boolean(status?.completed_at || status?.is_complete);

/** Takes the new member a step on. */
export const advance = (step: Step) => api.post(PATH, step);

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
