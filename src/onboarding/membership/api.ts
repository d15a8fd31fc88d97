import { type ApiOptions, api } from '@/core/requests/api';
import { pathSegment } from '@/core/requests/path-segment';
import type { MembershipInvitation } from '@/records/invitation';
import type { NamedRef } from '@/records/person';

/** What somebody has joined. */
export interface Acceptance {
  org?: NamedRef | null;
  organization?: NamedRef | null;
  stores?: NamedRef[] | null;
}

/** The invitations as those who were invited see them. */
export const membershipApi = {
  pendingInvitations: async (options?: Pick<ApiOptions, 'quiet'>): Promise<MembershipInvitation[]> => {
    type Reply = MembershipInvitation[] | { results?: MembershipInvitation[] };
    const reply = await api.get<Reply>('/invitations/pending/', options);
    return Array.isArray(reply) ? reply : (reply?.results ?? []);
  },
  acceptInvitation: async (id: number) => api.post<Acceptance>(`/invitations/${pathSegment(id)}/accept/`),
  declineInvitation: async (id: number) => api.post(`/invitations/${pathSegment(id)}/decline/`),
};
