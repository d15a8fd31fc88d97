import { type ApiOptions, api } from '@/core/requests/api';
import { toPage } from '@/core/requests/paging';
import type { MembershipInvitation } from '@/records/invitation';
import type { NamedRef } from '@/records/person';

/** The organization and stores that the user has joined. */
export interface Acceptance {
  org?: NamedRef | null;
  organization?: NamedRef | null;
  stores?: NamedRef[] | null;
}

/** The invitations that the user has received. */
export const membershipApi = {
  pendingInvitations: async (options?: Pick<ApiOptions, 'quiet'>) =>
    toPage<MembershipInvitation>(await api.get('/invitations/pending/', options)).results,
  acceptInvitation: (id: number) => api.post<Acceptance>(['invitations', id, 'accept']),
  declineInvitation: (id: number) => api.post(['invitations', id, 'decline']),
};
