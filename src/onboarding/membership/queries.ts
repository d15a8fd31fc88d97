import { queryKeys } from '@/core/cache/query-keys';
import { useGatedQuery } from '@/core/query-hooks';
import { useWrite } from '@/core/use-write';
import { membershipApi } from './api';

const membershipKeys = { invitations: ['membership', 'invitations'] };

type Options = {
  enabled?: boolean;
  refetchInterval?: number;
  /** A failed load raises no alert. */
  isQuiet?: boolean;
};

export function usePendingInvitations({ enabled = true, refetchInterval, isQuiet = false }: Options = {}) {
  return useGatedQuery({
    queryKey: membershipKeys.invitations,
    queryFn: () => membershipApi.pendingInvitations(isQuiet ? { quiet: 'all' } : {}),
    enabled,
    refetchInterval,
    // Loads whenever a page opens, because a notification may lead to a new invitation.
    staleTime: 0,
  });
}

export const useAcceptInvitation = () =>
  useWrite({
    send: membershipApi.acceptInvitation,
    stale: [membershipKeys.invitations, queryKeys.auth.index, queryKeys.organization.list],
  });

export const useDeclineInvitation = () =>
  useWrite({ send: membershipApi.declineInvitation, stale: [membershipKeys.invitations] });
