import { useEffect, useState } from 'react';
import { api } from '@/core/requests/api';
import type { MemberOnboardingStatus } from '@/records/invitation';

const PATH = '/employees/onboarding/';

type Step = { action: 'accept_policies' | 'confirm_profile' | 'complete' };

export const isSetUpComplete = (status?: MemberOnboardingStatus | null) =>
  Boolean(status?.completed_at || status?.is_complete);

export const finishSetUpStep = (step: Step) => api.post(PATH, step);

/** Loads the steps that a new member has finished, once when a page opens. The status is null after a failure. */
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
