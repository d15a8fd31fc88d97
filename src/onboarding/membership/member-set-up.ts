import { useEffect, useState } from 'react';
import { isNoReply } from '@/core/requests/api-error';
import { useLocalAuth } from '@/core/session/auth-context';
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

/** How far the new member has come, read once when a page of the set-up opens. Null: it could not be read. */
export function useMemberSetUp() {
  const { api } = useLocalAuth();
  const [status, setStatus] = useState<MemberOnboardingStatus | null>();

  useEffect(() => {
    let isOpen = true;
    api.get<MemberOnboardingStatus>(PATH).then(
      ({ data }) => isOpen && setStatus(data),
      () => isOpen && setStatus(null),
    );
    return () => {
      isOpen = false;
    };
  }, [api]);

  /** Without an answer, the status tells whether the step was taken. */
  async function advance(step: Step): Promise<void> {
    try {
      await api.post(PATH, step);
    } catch (error) {
      const now = isNoReply(error) ? await api.get<MemberOnboardingStatus>(PATH).catch(() => null) : null;
      if (!now || !isDone(step, now.data)) throw error;
    }
  }

  return { status, isLoading: status === undefined, advance };
}
