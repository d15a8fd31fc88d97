import { areaStack } from '@/pages/area-stack';

export const WalletLayout = areaStack(
  'index',
  'transactions/index',
  'transactions/[id]',
  'withdrawals/index',
  'withdrawals/request',
  'bank-accounts/index',
  'bank-accounts/add',
  'bank-accounts/[id]',
  'settings',
  'notifications',
);
