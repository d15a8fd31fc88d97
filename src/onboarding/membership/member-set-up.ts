import { useEffect, useRef, useState } from 'react';
import { useLocalAuth } from '@/core/session/auth-context';
import type { MemberOnboardingStatus } from '@/records/invitation';

const PATH = '/employees/onboarding/';

/** How far the new member has come, read once when a page of the set-up opens. Null: it could not be read. */
export function useMemberSetUp() {
  const { api } = useLocalAuth();
  const client = useRef(api);
  const [status, setStatus] = useState<MemberOnboardingStatus | null>();

  useEffect(() => {
    let isOpen = true;
    client.current.get<MemberOnboardingStatus>(PATH).then(
      ({ data }) => isOpen && setStatus(data),
      () => isOpen && setStatus(null),
    );
    return () => {
      isOpen = false;
    };
  }, []);

  const advance = (step: { action: 'accept_policies' | 'confirm_profile' | 'complete' }) => api.post(PATH, step);

  return { status, isLoading: status === undefined, advance };
}
