// Amounts are in the main unit of the currency, as decimal text. A wallet belongs to a user, not to a business.

/** Only an active one pays out. The user froze it to save; the others are closed by the backend. */
export type WalletStatus = 'active' | 'frozen' | 'suspended' | 'closed';

type Decimal = string | number;

export interface WalletAsset {
  asset_code: 'cash' | 'credit' | 'point';
  balance: Decimal;
}

/** On what terms an amount is paid out, or any amount where none is named. */
export interface WithdrawalFeePreview {
  amount?: Decimal | null;
  gross_amount?: Decimal | null;
  fee?: Decimal | null;
  fee_percent?: Decimal | null;
  receive_amount?: Decimal | null;
  min_amount?: Decimal | null;
  /** None: the balance is the most. */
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
  /** False: it may not pay out. */
  is_active: boolean;
  available_balance: Decimal;
  pending_balance: Decimal;
  assets: WalletAsset[];
  pin_enabled: boolean;
  biometric_enabled: boolean;
  /** From then on unfreezing is free. */
  freeze_unlock_at?: string | null;
  freeze_duration_months?: FreezeMonths | null;
  /** An early unfreeze is under way: then the wallet is active again. */
  unfreeze_scheduled_at?: string | null;
  withdrawal?: WithdrawalFeePreview | null;
}

export interface WalletTransaction {
  id: number;
  /** Whatever is no debit is a credit. */
  transaction_type: string;
  source: string;
  status: string;
  /** Its size: only the type gives the sign. */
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
  /** The holder, as the payment provider knows them. */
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
  bank_account?: BankAccount | null;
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
  /** Only of a freeze. */
  duration_months?: FreezeMonths;
  transaction_pin?: string;
}

export interface SelfFreezeReply {
  /** The wallet is not free at once, but then. */
  unfreeze_scheduled_at?: string | null;
}

export interface WalletPinChange {
  pin: string;
  /** Where there is one already. */
  current_pin?: string;
}

export interface WalletBiometricChange {
  enabled: boolean;
  transaction_pin?: string;
}

/** A bank that the payment provider pays to. */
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
  /** With these, the account that is stored is verified. */
  bank_account_id?: number;
  bank_name?: string;
}

export interface BankResolveResult {
  account_name: string;
  is_verified: boolean;
}
