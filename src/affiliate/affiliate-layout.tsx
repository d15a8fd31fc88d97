import { areaStack } from '@/pages/area-stack';

export const AffiliateLayout = areaStack(
  'index',
  'network',
  'earnings',
  'commissions/[id]',
  'insights',
  'achievements',
  'campaign',
  'share',
  'ai',
  'profile',
);
