import type { InvitationStatus, MembershipInvitation } from '@/records/invitation';

export const INVITATION_STATUSES: InvitationStatus[] = ['pending', 'accepted', 'declined', 'expired'];

/** An unknown status counts as pending. */
export const statusOf = ({ status }: MembershipInvitation): InvitationStatus =>
  INVITATION_STATUSES.find((known) => known === status?.toLowerCase()) ?? 'pending';

export const inviteeOf = ({ email, invitee_email, invited_email, user }: MembershipInvitation): string =>
  email || invitee_email || invited_email || user?.email || 'Unknown email';

const ROLE_HINTS: Record<string, string> = {
  employee: 'Works in assigned store(s) and handles day-to-day operations.',
  admin: 'Manages assigned stores, products, inventory, and store members.',
  partner: 'Has organization-level access across stores, without owner-only controls.',
};

/** Explains a role to the user who invites. */
export const roleHint = (role: string): string => ROLE_HINTS[role] ?? 'Permissions come from this organization role.';

export const namesOf = (list: { name?: string }[], unnamed = ''): string =>
  list.map(({ name }) => name || unnamed).join(', ') || 'None';

/** The stores in which the new member will work. */
export const storeNamesOf = ({ role, stores }: MembershipInvitation): string =>
  role === 'partner' ? 'All stores' : namesOf(stores ?? [], 'Store');
