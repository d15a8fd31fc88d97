import type { BankAccount, FreezeMonths, WalletStatus, WalletTransaction, Withdrawal } from '@/records/wallet';
import type { Collection } from '../core/collection';

/** Its balance is what its entries add up to, and is kept nowhere else. */
export interface WalletRow {
  id: number;
  user: number;
  status: WalletStatus;
  freeze_unlock_at: string | null;
  freeze_duration_months: FreezeMonths | null;
  unfreeze_scheduled_at: string | null;
  biometric_enabled: boolean;
  pin_hash: string | null;
  wrong_pins: number;
  /** Whether payouts may be asked for now, and what is said about that. */
  window_open: boolean;
  window_message: string;
  /** How many payouts there may be in seven days; null: any number. */
  weekly_allowance: number | null;
  fee_percent?: number;
}

export interface WalletTransactionRow extends WalletTransaction {
  user: number;
  transaction_type: 'credit' | 'debit';
  amount: number;
  asset_code: 'cash' | 'credit' | 'point';
  /** The payout that took this, or gave it back. */
  payout: number | null;
}

export interface BankAccountRow extends BankAccount {
  user: number;
}

export interface WithdrawalRow extends Withdrawal {
  user: number;
  amount: number;
  fee: number;
  /** As it was then. */
  bank_account: BankAccount;
  /** What becomes of it when its time has come. */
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
