// Amounts are in the main unit of the currency, as decimal text. A wallet belongs to a user, not to a business.

/** Only an active wallet allows payouts. Users freeze a wallet to save money; the backend suspends or closes it. */
export type WalletStatus = 'active' | 'frozen' | 'suspended' | 'closed';

type Decimal = string | number;

export interface WalletAsset {
  asset_code: 'cash' | 'credit' | 'point';
  balance: Decimal;
}

/** The conditions of a payout: for `amount`, or for any amount if it is missing. */
export interface WithdrawalFeePreview {
  amount?: Decimal | null;
  gross_amount?: Decimal | null;
  fee?: Decimal | null;
  fee_percent?: Decimal | null;
  receive_amount?: Decimal | null;
  min_amount?: Decimal | null;
  /** Without it, the balance is the limit. */
  max_amount?: Decimal | null;
  window_open?: boolean | null;
  window_message?: string | null;
  weekly_allowed?: boolean | null;
  weekly_message?: string | null;
  /** Only false counts. */
  requires_verified_bank?: boolean | null;
}

export type FreezeMonths = 1 | 3 | 6 | 12;

export interface UserWallet {
  status: WalletStatus;
  /** False if payouts are blocked. */
  is_active: boolean;
  available_balance: Decimal;
  pending_balance: Decimal;
  assets: WalletAsset[];
  pin_enabled: boolean;
  biometric_enabled: boolean;
  /** After this time, unfreezing is free. */
  freeze_unlock_at?: string | null;
  freeze_duration_months?: FreezeMonths | null;
  /** The wallet will be active at this time, after an early unfreeze. */
  unfreeze_scheduled_at?: string | null;
  withdrawal?: WithdrawalFeePreview | null;
}

export interface WalletTransaction {
  id: number;
  /** Everything except "debit" is a credit. */
  transaction_type: string;
  source: string;
  status: string;
  /** Always positive. The type tells the direction. */
  amount: Decimal;
  description?: string | null;
  reference?: string | null;
  asset_code: string;
  created_at: string;
  metadata?: Record<string, string | number | boolean | null> | null;
}

export interface TransactionFilters {
  type?: string;
  source?: string;
  status?: string;
  asset?: string;
  search?: string;
}

export interface BankAccountDraft {
  bank_name: string;
  /** The account holder's name at the payment provider. */
  account_name: string;
  account_number: string;
  bank_code: string;
  is_default: boolean;
}

export interface BankAccount extends BankAccountDraft {
  id: number;
  /** The payment provider has verified it for payouts. */
  is_verified: boolean;
}

export interface Withdrawal {
  id: number;
  amount: Decimal;
  fee: Decimal;
  receive_amount?: Decimal | null;
  status: 'pending' | 'processing' | 'approved' | 'paid' | 'rejected' | 'failed';
  bank_account?: { bank_name: string; account_number?: string | null } | null;
  created_at: string;
}

export interface WithdrawalRequest {
  /** With two decimals. */
  amount: string;
  bank_account_id: number;
  transaction_pin?: string;
}

export interface SelfFreezeRequest {
  frozen: boolean;
  /** Only for a freeze. */
  duration_months?: FreezeMonths;
  transaction_pin?: string;
}

export interface SelfFreezeReply {
  /** The time at which the wallet will be active, if it isn't at once. */
  unfreeze_scheduled_at?: string | null;
}

export interface WalletPinChange {
  pin: string;
  /** If the wallet has one. */
  current_pin?: string;
}

export interface WalletBiometricChange {
  enabled: boolean;
  transaction_pin?: string;
}

/** A bank to which the payment provider can pay. */
export interface PaymentBank {
  id: number;
  name: string;
  code: string;
  country: string;
  currency: string;
}

export interface BankResolveRequest {
  account_number: string;
  bank_code: string;
  /** Verifies this stored account. */
  bank_account_id?: number;
  bank_name?: string;
}

export interface BankResolveResult {
  account_name: string;
  is_verified: boolean;
}
