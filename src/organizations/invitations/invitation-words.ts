import type { InvitationStatus, MembershipInvitation } from '@/records/invitation';

export const INVITATION_STATUSES: InvitationStatus[] = ['pending', 'accepted', 'declined', 'expired'];

/** Whatever else the backend may call it, an invitation that has not ended is open. */
export const statusOf = ({ status }: MembershipInvitation): InvitationStatus =>
  INVITATION_STATUSES.find((known) => known === status?.toLowerCase()) ?? 'pending';

export const inviteeOf = ({ email, invitee_email, invited_email, user }: MembershipInvitation): string =>
  email || invitee_email || invited_email || user?.email || 'Unknown email';

const ROLE_HINTS: Record<string, string> = {
  employee: 'Works in assigned store(s) and handles day-to-day operations.',
  admin: 'Manages assigned stores, products, inventory, and store members.',
  partner: 'Has organization-level access across stores, without owner-only controls.',
};

/** What somebody in a role does. */
export const roleHint = (role: string): string => ROLE_HINTS[role] ?? 'Permissions come from this organization role.';

export const namesOf = (list: { name?: string }[], unnamed = ''): string =>
  list.map(({ name }) => name || unnamed).join(', ') || 'None';

/** Where whoever accepts will work. */
export const workplacesOf = ({ role, stores }: MembershipInvitation): string =>
  role === 'partner' ? 'All stores' : namesOf(stores ?? [], 'Store');
