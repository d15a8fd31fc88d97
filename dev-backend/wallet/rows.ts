import type { BankAccount, FreezeMonths, WalletStatus, WalletTransaction, Withdrawal } from '@/records/wallet';
import type { Collection } from '../core/collection';

/** The balance is not stored: it is the sum of the wallet's transactions. */
export interface WalletRow {
  id: number;
  user: number;
  status: WalletStatus;
  freeze_unlock_at: string | null;
  freeze_duration_months: FreezeMonths | null;
  unfreeze_scheduled_at: string | null;
  biometric_enabled: boolean;
  pin_hash: string | null;
  /** Payouts in seven days. Null: any number. */
  weekly_allowance: number | null;
}

export interface WalletTransactionRow extends WalletTransaction {
  user: number;
  transaction_type: 'credit' | 'debit';
  amount: number;
  asset_code: 'cash' | 'credit' | 'point';
  /** The payout that this entry debits or gives back. */
  payout: number | null;
}

export interface BankAccountRow extends BankAccount {
  user: number;
}

export interface WithdrawalRow extends Withdrawal {
  user: number;
  amount: number;
  fee: number;
  /** A copy from the time of the payout. */
  bank_account: BankAccount;
  /** The status that the payout ends with. */
  ends: 'paid' | 'rejected' | 'failed';
}

declare module '../core/data' {
  interface Collections {
    wallets: Collection<WalletRow>;
    walletTransactions: Collection<WalletTransactionRow>;
    bankAccounts: Collection<BankAccountRow>;
    withdrawals: Collection<WithdrawalRow>;
  }
  interface PathRows {
    walletTransaction: WalletTransactionRow;
    bankAccount: BankAccountRow;
  }
}
