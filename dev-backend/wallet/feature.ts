import type { Feature } from '../core/feature';
import { accountRoutes } from './accounts';
import { findMistakes, updateWallet } from './books';
import { payoutRoutes } from './payouts';
import { protectionRoutes } from './protection';
import { seedWallets } from './seed';

export const wallet: Feature = {
  collections: { wallets: 'any', walletTransactions: 'any', bankAccounts: 'any', withdrawals: 'any' },
  ids: {
    walletTransaction: { of: 'walletTransactions', user: ({ user }) => user },
    bankAccount: { of: 'bankAccounts', user: ({ user }) => user },
  },
  routes: [...payoutRoutes, ...accountRoutes, ...protectionRoutes],
  findMistakes,
  passTime: (data, now) => {
    for (const row of data.wallets.all()) updateWallet(data, row, now);
  },
  seed: seedWallets,
};
