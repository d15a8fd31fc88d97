import { isSame } from '@/core/formats/lists';
import { createOnce } from '@/core/requests/create-once';
import type { InvitationRequest, MembershipInvitation } from '@/records/invitation';
import { orgApi } from '../api';
import { useCreateOrgInvitation } from '../queries';

type Sending = { request: InvitationRequest; role: string };

/** Whether an open invitation says what was sent. One that says something else is not passed off as this one. */
function isMadeOf({ request, role }: Sending, made: MembershipInvitation): boolean {
  const { email, stores, note, responsibility_ids } = request;
  return (
    made.email?.toLowerCase() === email.toLowerCase() &&
    made.role === role &&
    made.note === note &&
    isSame(
      made.stores?.map(({ id }) => id),
      stores,
    ) &&
    made.responsibilities?.length === responsibility_ids.length
  );
}

/** Invites somebody once: an invitation that got no answer is looked for before it is sent again. */
export function useInvitationSending(orgId: number) {
  const { mutateAsync } = useCreateOrgInvitation(orgId);
  return (sending: Sending) =>
    createOnce<MembershipInvitation>({
      what: ['invitation', orgId, sending],
      create: () => mutateAsync(sending.request),
      find: async () => (await orgApi.invitations(orgId, 'pending')).filter((made) => isMadeOf(sending, made)),
      known: [],
    });
}
