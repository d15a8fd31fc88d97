import type { AffiliateNetwork, NetworkMember } from '@/records/affiliate';

// The backend has more than one name for these fields.

export const referralNetworkSections = (network?: AffiliateNetwork | null) => ({
  sponsor: network?.sponsor ?? null,
  level1: network?.level1 ?? network?.direct_referrals ?? [],
  level2: network?.level2 ?? [],
});

export const referralMemberLabel = (member: NetworkMember) =>
  member.child_display_name || member.display_name || member.child_code || member.code || 'Member';

export const networkMemberCode = ({ code, child_code }: NetworkMember) => code || child_code || '';

export const networkMemberJoinedAt = ({ joined_at, created_at }: NetworkMember) => joined_at || created_at;

const SOURCE_LABELS: Record<string, string> = {
  referral_code: 'Referral code',
  referral_link: 'Referral link',
  advertisement: 'Advertisement',
  organization_invite: 'Organization invite',
  legacy: 'Legacy',
  system: 'System',
};

export const referralSourceLabel = (source?: string | null) => (source ? (SOURCE_LABELS[source] ?? source) : undefined);

/** Searches level 1 first. */
export function findMember(network: AffiliateNetwork | undefined, code: string): NetworkMember | undefined {
  const { level1, level2 } = referralNetworkSections(network);
  return code ? [...level1, ...level2].find((member) => networkMemberCode(member) === code) : undefined;
}
