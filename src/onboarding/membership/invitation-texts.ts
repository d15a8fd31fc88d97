/*
 * Turns the optional fields of an invitation into texts and checks for the invitation pages, with
 * a fallback for each missing value.
 */
import { aliasDate } from '@/core/formats/dates';
import type { MembershipInvitation } from '@/records/invitation';

/**
 * The || operator also skips empty names, which ?? would keep.
 */
export const getOrgName = ({ org, organization_name, organization }: MembershipInvitation): string =>
  org?.name || organization_name || organization?.name || 'Organization';

export const getSentLabel = ({ created_at }: MembershipInvitation): string =>
  created_at ? `Sent ${aliasDate(created_at, true)}` : 'Sent recently';

export const getInvitedByName = ({ invited_by }: MembershipInvitation): string =>
  invited_by?.display_name || invited_by?.full_name || invited_by?.first_name || 'Organization owner';

export const getResponsibilities = ({ responsibilities }: MembershipInvitation) =>
  Array.isArray(responsibilities) ? responsibilities : [];

/**
 * An invitation without an expiry date never expires. Others are compared with the device's clock
 * at each call.
 */
const isExpired = ({ expires_at }: MembershipInvitation): boolean =>
  Boolean(expires_at) && new Date(expires_at as string).getTime() < Date.now();

export const canAccept = (invitation: MembershipInvitation): boolean =>
  invitation.status === 'pending' && !isExpired(invitation);
