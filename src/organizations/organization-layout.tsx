import { areaStack } from '@/pages/area-stack';

export const OrganizationLayout = areaStack(
  'index',
  'form',
  'receipt-templates',
  'invitations',
  'approvals',
  'team-work',
  'resignations',
);
