import { z } from 'zod';
import type {
  AffiliateCampaign,
  AffiliateDashboard,
  AffiliateEarnings,
  AffiliateInsights,
  AffiliateNetwork,
} from '@/records/affiliate';
import { json } from '../core/body';
import type { Data } from '../core/data';
import { newestFirst, page } from '../core/lists';
import { percent } from '../core/money';
import { invalid, notFound, refusal } from '../core/refusal';
import { get, post } from '../core/route';
import {
  businessesOf,
  businessRecord,
  commissionRecord,
  commissionsOf,
  earned,
  earningsOf,
  isPaid,
  networkMember,
  networkOf,
  profileOf,
  referralLink,
  referralProfile,
  referredBy,
  sponsorRecord,
  tierRecords,
} from './records';
import type { ReferralProfileRow } from './rows';

const own = { access: 'user' } as const;
const guide = 'Bring businesses and other affiliates to climb from tier to tier.';

function byCode(data: Data, code: string): ReferralProfileRow | undefined {
  const wanted = code.trim().toUpperCase();
  return data.referralProfiles.find((row) => row.code === wanted && row.is_active);
}

/** The figures of the user's referrals. */
function referralFigures(data: Data, profile: ReferralProfileRow) {
  const businesses = new Set(businessesOf(data, profile).map((row) => row.id));
  const subscriptions = data.subscriptions.filter((row) => businesses.has(row.organization));
  return {
    subscriptions,
    counts: {
      business_referrals: businesses.size,
      affiliate_referrals: referredBy(data, profile).length,
      network_referrals: networkOf(data, profile).length,
      conversion_rate: percent(subscriptions.length, businesses.size),
    },
  };
}

const campaign = {
  name: 'Grow with us',
  description: 'Earn on the first subscription of every business that you bring, and on its upgrades.',
  plan: {
    short_duration_basis_rate: 20,
    long_duration_basis_rate: 40,
    level1_rate: 10,
    level2_rate: 5,
    max_depth: 2,
  },
} satisfies AffiliateCampaign;

export const affiliateRoutes = [
  get('/affiliate/', own, ({ data, user, now }): AffiliateDashboard => {
    const profile = profileOf(data, user.id);
    const commissions = commissionsOf(data, profile);
    return {
      profile: {
        code: profile.code,
        referral_link: referralLink(profile),
        display_name: user.display_name,
        first_name: user.first_name,
      },
      earnings: {
        ...earningsOf(data, profile),
        this_month: earned(commissions, (row) => row.paid_at?.slice(0, 7) === now.slice(0, 7)),
        pending: earned(commissions, (row) => row.status === 'pending'),
      },
      stats: referralFigures(data, profile).counts,
      tiers: tierRecords(data, profile),
      guide,
    };
  }),

  get('/affiliate/profile/', own, ({ data, user }) => referralProfile(data, user.id)),

  get('/affiliate/lookup/', own, ({ data, url }) => {
    const sponsor = sponsorRecord(data, byCode(data, url.searchParams.get('code') ?? ''));
    if (!sponsor) throw notFound('Referral code');
    return sponsor;
  }),

  post(
    '/affiliate/activate/',
    {
      ...own,
      body: json({
        source: z.enum(['referral_code', 'referral_link', 'advertisement', 'organic']),
        code: z.string().optional(),
      }),
    },
    ({ data, user, body, now }) => {
      const profile = profileOf(data, user.id);
      if (profile.activated_at) throw refusal(400, 'You have already joined the affiliate programme.');
      const sponsor = body.code ? byCode(data, body.code) : undefined;
      if (body.code && !sponsor) throw invalid({ code: 'There is no such referral code.' });
      if (sponsor?.id === profile.id) throw invalid({ code: 'You can’t refer yourself.' });
      data.referralProfiles.update(profile.id, {
        activated_at: now,
        source: body.source,
        sponsor: profile.sponsor ?? sponsor?.id ?? null,
      });
      return referralProfile(data, user.id);
    },
  ),

  get('/affiliate/network/', own, ({ data, user }): AffiliateNetwork => {
    const profile = profileOf(data, user.id);
    const sponsor = sponsorRecord(data, data.referralProfiles.get(profile.sponsor));
    const level1 = referredBy(data, profile);
    return {
      sponsor: sponsor && { ...sponsor, source: profile.source, joined_at: profile.activated_at ?? profile.created_at },
      level1: level1.map((row) => networkMember(data, row)),
      level2: level1.flatMap((row) => referredBy(data, row)).map((row) => networkMember(data, row)),
    };
  }),

  get('/affiliate/owner-affiliates/', own, ({ data, user, url }) => {
    const profile = profileOf(data, user.id);
    return page(url, newestFirst(businessesOf(data, profile)), (row) => businessRecord(data, profile, row));
  }),

  get('/affiliate/commissions/', own, ({ data, user, url }) =>
    page(url, newestFirst(commissionsOf(data, profileOf(data, user.id))), (row) => commissionRecord(data, row)),
  ),

  get('/affiliate/commissions/:commissionId/', own, ({ data, commission }) => commissionRecord(data, commission)),

  get('/affiliate/earnings/', own, ({ data, user }): AffiliateEarnings => {
    const profile = profileOf(data, user.id);
    const paid = commissionsOf(data, profile).filter(isPaid);
    const ofLevel = (level: number) => earned(paid, (row) => row.level === level);
    const { total } = earningsOf(data, profile);
    return { wallet: { direct: ofLevel(0), level1: ofLevel(1), level2: ofLevel(2), total } };
  }),

  get('/affiliate/campaign/', own, () => campaign),

  get('/affiliate/insights/', own, ({ data, user }): AffiliateInsights => {
    const profile = profileOf(data, user.id);
    const { subscriptions, counts } = referralFigures(data, profile);
    const upgrades = subscriptions.filter((row) => row.last_upgrade_at).length;
    return {
      ...counts,
      linked: counts.business_referrals,
      subscribed: subscriptions.length,
      qualified: subscriptions.length,
      upgrade_count: upgrades,
      upgrade_rate: percent(upgrades, subscriptions.length),
      expected_pending_commission: earned(commissionsOf(data, profile), (row) => row.status === 'pending'),
    };
  }),

  get('/affiliate/tiers/', own, ({ data, user }) => ({ tiers: tierRecords(data, profileOf(data, user.id)), guide })),
];
