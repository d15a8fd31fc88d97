import { api, buildPathWithParams } from '@/core/requests/api';
import { requireField } from '@/core/requests/api-error';
import { readList } from '@/core/requests/paging';
import type {
  BankAccount,
  BankAccountDraft,
  SelfFreezeReply,
  SelfFreezeRequest,
  TransactionFilters,
  UserWallet,
  WalletBiometricChange,
  WalletPinChange,
  WalletTransaction,
  Withdrawal,
  WithdrawalFeePreview,
  WithdrawalRequest,
} from '@/records/wallet';

/** Drops empty filters, since the rest becomes part of a cache key. */
export const givenFilters = ({ type, source, status, asset, search }: TransactionFilters = {}): TransactionFilters =>
  Object.fromEntries(Object.entries({ type, source, status, asset, search }).filter(([, value]) => value));

const transactionsPath = (filters?: TransactionFilters) =>
  buildPathWithParams('/wallet/transactions/', { ...givenFilters(filters) });

export const walletApi = {
  get: () => api.get<UserWallet>('/wallet/'),
  transactions: (filters?: TransactionFilters) => readList<WalletTransaction>(transactionsPath(filters)),
  transaction: (id: number) => api.get<WalletTransaction>(['wallet', 'transactions', id], { quiet: [404] }),
  bankAccounts: () => readList<BankAccount>('/wallet/bank-accounts/'),
  createBankAccount: (account: BankAccountDraft) =>
    requireField('id', api.post<BankAccount>('/wallet/bank-accounts/', account)),
  updateBankAccount: (id: number, account: BankAccountDraft) =>
    requireField('id', api.patch<BankAccount>(['wallet', 'bank-accounts', id], account)),
  deleteBankAccount: (id: number) => api.delete(['wallet', 'bank-accounts', id]),
  setDefaultBankAccount: (id: number) => api.post(['wallet', 'bank-accounts', id, 'set_default']),
  withdrawals: () => readList<Withdrawal>('/wallet/withdrawals/'),
  createWithdrawal: (request: WithdrawalRequest) => api.post('/wallet/withdrawals/', request),
  /** Called for each typed amount. The page shows why it failed, so no alert is raised. */
  previewWithdrawalFee: (amount: string) =>
    api.get<WithdrawalFeePreview>('/wallet/withdrawals/fee-preview/', { params: { amount }, quiet: 'all' }),
  selfFreeze: (request: SelfFreezeRequest) => api.post<SelfFreezeReply | null>('/wallet/self-freeze/', request),
  setPin: (change: WalletPinChange) => api.post('/wallet/pin/', change),
  clearPin: (current: { current_pin: string }) => api.post('/wallet/pin/clear/', current),
  setBiometric: (change: WalletBiometricChange) => api.post('/wallet/biometric/', change),
};
