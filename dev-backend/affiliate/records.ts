import type {
  AffiliateCommission,
  AffiliateTier,
  NetworkMember,
  OwnerAffiliate,
  ReferralProfile,
  ReferralSponsor,
} from '@/records/affiliate';
import { storesOf } from '../core/access';
import type { Data } from '../core/data';
import { sum } from '../core/money';
import type { OrganizationRow } from '../organizations/rows';
import { balanceOf } from '../wallet/books';
import type { CommissionRow, ReferralProfileRow } from './rows';

export function profileOf(data: Data, user: number): ReferralProfileRow {
  const row = data.referralProfiles.find((profile) => profile.user === user);
  if (!row) throw new Error(`User ${user} has no referral profile`);
  return row;
}

export function sponsorRecord(data: Data, profile: ReferralProfileRow | undefined): ReferralSponsor | null {
  if (!profile) return null;
  return { display_name: data.users.get(profile.user)?.display_name ?? '', code: profile.code };
}

export function referralLink(profile: ReferralProfileRow): string {
  return `/refer/${profile.code}`;
}

export function referralProfile(data: Data, user: number): ReferralProfile {
  const profile = profileOf(data, user);
  return {
    code: profile.code,
    referral_link: referralLink(profile),
    has_referrer: profile.sponsor !== null,
    can_attach_referrer: profile.sponsor === null && profile.activated_at === null,
    sponsor: sponsorRecord(data, data.referralProfiles.get(profile.sponsor)),
    is_referrable: profile.activated_at === null,
    is_active: profile.is_active,
    created_at: profile.activated_at ?? profile.created_at,
  };
}

export function businessesOf(data: Data, profile: ReferralProfileRow): OrganizationRow[] {
  return data.organizations.filter((row) => row.referrer === profile.id);
}

export function referredBy(data: Data, profile: ReferralProfileRow): ReferralProfileRow[] {
  return data.referralProfiles.filter((row) => row.sponsor === profile.id);
}

export function networkMember(data: Data, profile: ReferralProfileRow): NetworkMember {
  return {
    id: profile.id,
    child_code: profile.code,
    child_display_name: data.users.get(profile.user)?.display_name,
    joined_at: profile.activated_at ?? profile.created_at,
    source: profile.source,
    qualified_businesses: businessesOf(data, profile).length,
  };
}

export function commissionsOf(data: Data, profile: ReferralProfileRow): CommissionRow[] {
  return data.commissions.filter((row) => row.profile === profile.id);
}

export function earned(rows: CommissionRow[], counts: (row: CommissionRow) => boolean): number {
  return sum(rows.filter(counts), (row) => row.amount);
}

export const isPaid = ({ status }: CommissionRow) => status === 'paid';

/** The paid commissions, and how much of them is still in the wallet. */
export function earningsOf(data: Data, profile: ReferralProfileRow): { total: number; withdrawable: number } {
  const total = earned(commissionsOf(data, profile), isPaid);
  // The balance may include other credits.
  return { total, withdrawable: Math.min(total, balanceOf(data, profile.user)) };
}

export function commissionRecord(data: Data, row: CommissionRow): AffiliateCommission {
  return { ...row, organization_name: data.organizations.get(row.organization)?.name ?? 'A former business' };
}

export function businessRecord(data: Data, profile: ReferralProfileRow, row: OrganizationRow): OwnerAffiliate {
  const subscription = data.subscriptions.find((candidate) => candidate.organization === row.id);
  return {
    id: row.id,
    organization_name: row.name,
    current_plan: subscription?.plan ?? null,
    store_count: storesOf(data, row.id).length,
    status: subscription ? 'subscribed' : 'registered',
    total_earned: earned(
      commissionsOf(data, profile),
      (commission) => isPaid(commission) && commission.organization === row.id,
    ),
    last_upgrade_at: subscription?.last_upgrade_at ?? null,
  };
}

const tiers = [
  { name: 'Starter', owners_target: 1, referrers_target: 0, description: 'Bring your first business.' },
  {
    name: 'Bronze',
    owners_target: 3,
    referrers_target: 2,
    description: 'Bring 3 businesses, and have 2 affiliates in your network.',
  },
  {
    name: 'Silver',
    owners_target: 10,
    referrers_target: 5,
    description: 'Bring 10 businesses, and have 5 affiliates in your network.',
  },
  {
    name: 'Gold',
    owners_target: 25,
    referrers_target: 15,
    description: 'Bring 25 businesses, and have 15 affiliates in your network.',
  },
];

/** From 0 to 1. Targets of 0 are left out. */
function progressOf(...goals: [count: number, target: number][]): number {
  const counted = goals.filter(([, target]) => target > 0);
  return sum(counted, ([count, target]) => Math.min(count / target, 1)) / counted.length;
}

/** The user's referrals, and the referrals of these. */
export function networkOf(data: Data, profile: ReferralProfileRow): ReferralProfileRow[] {
  const affiliates = referredBy(data, profile);
  return [...affiliates, ...affiliates.flatMap((row) => referredBy(data, row))];
}

export function tierRecords(data: Data, profile: ReferralProfileRow): AffiliateTier[] {
  const owners = businessesOf(data, profile).length;
  const referrers = networkOf(data, profile).length;
  return tiers.map((tier, index) => ({
    ...tier,
    progress: progressOf([owners, tier.owners_target], [referrers, tier.referrers_target]),
    slug: tier.name.toLowerCase(),
    network_target: tier.referrers_target,
    rank: index + 1,
    business_referrals_count: owners,
    network_referrals_count: referrers,
    unlocked: owners >= tier.owners_target && referrers >= tier.referrers_target,
  }));
}
