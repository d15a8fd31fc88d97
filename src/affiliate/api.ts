import { api } from '@/core/requests/api';
import { nullIfNotFound, requireField } from '@/core/requests/api-error';
import type {
  AffiliateActivation,
  AffiliateCampaign,
  AffiliateCommission,
  AffiliateDashboard,
  AffiliateEarnings,
  AffiliateInsights,
  AffiliateNetwork,
  AffiliateTiers,
  OwnerAffiliate,
  ReferralProfile,
  ReferralSponsor,
} from '@/records/affiliate';
import type { PaginatedPage } from '@/records/page';

type PageQuery = { page?: number; limit?: number };

const listQuery = ({ page, limit }: PageQuery = {}) => ({ page: page || null, limit: limit || null });

/** The owner of a code, or null. */
async function lookup(code: string) {
  const trimmed = code.trim();
  if (!trimmed) return null;
  return nullIfNotFound(api.get<ReferralSponsor>('/affiliate/lookup/', { params: { code: trimmed }, quiet: [404] }));
}

export const affiliateApi = {
  dashboard: () => api.get<AffiliateDashboard>('/affiliate/'),
  profile: () => api.get<ReferralProfile>('/affiliate/profile/'),
  lookup,
  activate: (body: AffiliateActivation) =>
    requireField('code', api.post<ReferralProfile>('/affiliate/activate/', body)),
  network: () => api.get<AffiliateNetwork>('/affiliate/network/'),
  ownerAffiliates: (query?: PageQuery) =>
    api.get<PaginatedPage<OwnerAffiliate>>('/affiliate/owner-affiliates/', { params: listQuery(query) }),
  commissions: (query?: PageQuery) =>
    api.get<PaginatedPage<AffiliateCommission>>('/affiliate/commissions/', { params: listQuery(query) }),
  commission: (id: number) => api.get<AffiliateCommission>(['affiliate', 'commissions', id], { quiet: [404] }),
  earnings: () => api.get<AffiliateEarnings>('/affiliate/earnings/'),
  campaign: () => api.get<AffiliateCampaign | null>('/affiliate/campaign/'),
  insights: () => api.get<AffiliateInsights>('/affiliate/insights/'),
  tiers: () => api.get<AffiliateTiers>('/affiliate/tiers/'),
};
