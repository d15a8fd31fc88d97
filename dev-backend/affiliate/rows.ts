import type { AffiliateCommission } from '@/records/affiliate';
import type { Collection } from '../core/collection';

export interface ReferralProfileRow {
  id: number;
  user: number;
  code: string;
  /** The profile that referred this user. */
  sponsor: number | null;
  source: string;
  /** Set once the user has joined the affiliate programme. */
  activated_at: string | null;
  is_active: boolean;
  created_at: string;
}

export interface CommissionRow extends Omit<AffiliateCommission, 'organization_name' | 'amount' | 'monthly_basis'> {
  profile: number;
  organization: number;
  amount: number;
  monthly_basis: number;
}

/** The plan of a referred business. */
interface SubscriptionRow {
  id: number;
  organization: number;
  plan: string;
  last_upgrade_at: string | null;
}

declare module '../core/data' {
  interface Collections {
    referralProfiles: Collection<ReferralProfileRow>;
    subscriptions: Collection<SubscriptionRow>;
    commissions: Collection<CommissionRow>;
  }
  interface PathRows {
    commission: CommissionRow;
  }
}
