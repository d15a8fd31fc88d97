import { areaStack } from '@/pages/area-stack';

export const SuppliersLayout = areaStack(
  'index',
  'search',
  'profile',
  'customers',
  'catalog',
  'catalog-browse',
  'orders/index',
  'orders/[poId]',
  'messages/index',
  'messages/[threadId]',
  '[orgId]',
);
