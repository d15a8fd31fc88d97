import type { Feature } from '../core/feature';
import { findMistakes, payDueCommissions } from './books';
import { affiliateRoutes } from './routes';
import { seedAffiliates } from './seed';

export const affiliate: Feature = {
  collections: { referralProfiles: 12_001, subscriptions: 13_001, commissions: 14_001 },
  ids: { commission: { of: 'commissions', user: ({ profile }, data) => data.referralProfiles.get(profile)?.user } },
  routes: affiliateRoutes,
  findMistakes,
  passTime: payDueCommissions,
  seed: seedAffiliates,
};
