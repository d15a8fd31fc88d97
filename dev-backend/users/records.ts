/*
 * Builds the record that a client gets about its signed-in user, with their organization, stores
 * and permissions. It picks one membership first, and nearly everything beyond the profile follows
 * from that row and its standing. A membership that is not live still shows the organization and
 * role, but without stores or permissions. Users with no membership get the bare profile.
 */
import type { AuthUser } from '@/records/user';
import { referralProfile } from '../affiliate/records';
import { currentStoreOf, isLive, membershipOf, standingOf } from '../core/access';
import type { Data } from '../core/data';
import { organizationRecord } from '../organizations/records';
import type { MembershipRow } from '../organizations/rows';
import { storeRecord } from '../stores/records';
import type { UserRow } from './rows';

/** The membership in the organization that the user chose last, or in one that is still open to them. */
export function currentMembership(data: Data, user: UserRow): MembershipRow | undefined {
  // The saved organization is a wish, not a proof: the user may have lost that membership since.
  const chosen = user.organization ? membershipOf(data, user.id, user.organization) : undefined;
  // A suspended membership is kept as the choice, so that the user sees their status instead of
  // landing elsewhere.
  if (chosen && chosen.status !== 'inactive') return chosen;
  const own = data.members.filter((row) => row.user === user.id);
  // Reached when nothing was chosen or the chosen membership is inactive. A live one wins, then
  // the inactive choice, then a suspended one, then the last row. The result is undefined for a
  // user with no memberships.
  return own.find(isLive) ?? chosen ?? own.find((row) => row.status === 'suspended') ?? own.at(-1);
}

/** Permissions that hold in the stores where a member works, not in the whole organization. */
function isStorePermission(permission: string): boolean {
  // Names that begin with "organization.", "ai." or "insights.organization." are for the whole
  // organization. The dots matter: "insights.sales" is a store permission.
  return !/^(organization|ai)\.|^insights\.organization\./.test(permission);
}

export function authUser(data: Data, user: UserRow): AuthUser {
  const referral = referralProfile(data, user.id);
  // Complete defaults for a user who belongs nowhere. The result at the end spreads this record
  // and overrides what a membership adds.
  const record: AuthUser = {
    id: user.id,
    first_name: user.first_name,
    last_name: user.last_name,
    display_name: user.display_name,
    email: user.email,
    phone: user.phone,
    photo: user.photo,
    date_joined: user.date_joined,
    address: user.address,
    onboarding_intent: user.onboarding_intent,
    role: null,
    member_onboarding_required: false,
    is_referrable: referral.is_referrable,
    referral_profile: referral,
    current_org: null,
    current_store: null,
    assigned_stores: [],
    permissions: [],
    store_permissions: {},
  };
  const membership = currentMembership(data, user);
  const organization = data.organizations.get(membership?.organization);
  if (!membership || !organization) return record;

  const standing = standingOf(data, membership);
  const live = isLive(membership);
  // Emptying this list and the stores below is what takes all rights from a suspended or former
  // member.
  const granted = live ? standing.role.permissions : [];
  // An id whose store is gone yields an empty list, which flatMap drops.
  const stores = live ? standing.stores.flatMap((id) => data.stores.get(id) ?? []) : [];
  // Leaders are not tied to single stores, so theirs is left empty.
  const assigned = standing.isLeader ? [] : stores;
  const full = organizationRecord(data, organization);
  const current = live ? data.stores.get(currentStoreOf(data, user.id, standing)) : undefined;
  // A leader gets every permission on the organization and none per store. For others the list is
  // split: organization-wide ones go there, and the rest are repeated under the id of each store
  // where they work.
  return {
    ...record,
    role: standing.role.name,
    member_onboarding_required: live && membership.set_up.required && !membership.set_up.completed_at,
    current_org: {
      ...full,
      stores: live ? full.stores : [],
      role: standing.role.name,
      membership_status: membership.status,
      permissions: standing.isLeader ? granted : granted.filter((permission) => !isStorePermission(permission)),
      assigned_stores: assigned,
    },
    current_store: current ? storeRecord(data, current) : null,
    assigned_stores: assigned,
    store_permissions: standing.isLeader
      ? {}
      : Object.fromEntries(stores.map((store) => [String(store.id), granted.filter(isStorePermission)])),
  };
}
