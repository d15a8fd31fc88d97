/** How a user or a business came to the app; rows of the backend may hold further words. */
export type ReferralSource = 'referral_code' | 'referral_link' | 'advertisement' | 'organic';

type Amount = number | string;

/** The affiliate behind a referral code. */
export interface ReferralSponsor {
  display_name: string;
  code: string;
  source?: string;
  joined_at?: string;
}

/** A user's own place in the affiliate programme. */
export interface ReferralProfile {
  code: string;
  /** An absolute address, or a path below the app's public one. */
  referral_link: string;
  has_referrer: boolean;
  /** Only false counts: no sponsor may be attached any more. */
  can_attach_referrer?: boolean;
  sponsor?: ReferralSponsor | null;
  /** False marks an activated affiliate. */
  is_referrable?: boolean;
  is_active?: boolean;
  created_at?: string;
}

export interface AffiliateActivation {
  source: ReferralSource;
  code?: string;
}

export interface AffiliateTier {
  name?: string;
  title?: string;
  slug?: string;
  code?: string;
  description?: string;
  rank?: number;
  owners_target?: number;
  referrers_target?: number;
  network_target?: number;
  business_referrals_count?: number;
  owners_count?: number;
  network_referrals_count?: number;
  referrers_count?: number;
  unlocked?: boolean;
  complete?: boolean;
  achieved?: boolean;
  /** From 0 to 1. */
  progress?: number;
  subtitle?: string;
}

export type AffiliateTiers =
  | AffiliateTier[]
  | {
      tiers?: AffiliateTier[];
      results?: AffiliateTier[];
      achievements?: AffiliateTier[];
      guide?: string;
      description?: string;
    };

export interface AffiliateDashboard {
  profile: { code: string; referral_link: string; display_name?: string; first_name?: string };
  earnings: { total?: Amount; this_month?: Amount; withdrawable?: Amount; pending?: Amount };
  stats: {
    business_referrals?: number;
    owner_affiliates?: number;
    affiliate_referrals?: number;
    network_referrals?: number;
    referrers?: number;
    conversion_rate?: number;
  };
  tiers?: AffiliateTiers;
  guide?: string;
}

export interface NetworkMember {
  id: number;
  code?: string;
  child_code?: string;
  child_display_name?: string;
  display_name?: string;
  joined_at?: string;
  created_at?: string;
  source?: string;
  qualified_businesses?: number;
  qualified_owners?: number;
}

export interface AffiliateNetwork {
  sponsor: ReferralSponsor | null;
  level1?: NetworkMember[];
  direct_referrals?: NetworkMember[];
  level2?: NetworkMember[];
}

/** A business that the affiliate referred. */
export interface OwnerAffiliate {
  id: number;
  organization_name: string;
  /** None: the business has no plan. */
  current_plan?: string | null;
  store_count?: number;
  status: string;
  total_earned?: Amount;
  last_upgrade_at?: string | null;
}

export interface AffiliateCommission {
  id: number;
  organization_name: string;
  plan_name?: string;
  monthly_basis?: Amount;
  amount: Amount;
  /** 0 for a direct referral, 1 and 2 for the levels of the network. */
  level: number;
  event_type: string;
  status: string;
  created_at: string;
  paid_at?: string | null;
  wallet_transaction_id?: number | null;
  wallet_reference?: string | null;
}

export interface AffiliateEarnings {
  wallet: { direct?: Amount; level1?: Amount; level2?: Amount; total?: Amount };
}

/** Rates are percentages: 12.5 stands for 12.5 %. */
export interface AffiliateCampaign {
  name: string;
  description?: string;
  plan?: {
    short_duration_basis_rate?: number;
    long_duration_basis_rate?: number;
    level1_rate?: number;
    level2_rate?: number;
    max_depth?: number;
  };
}

export interface AffiliateInsights {
  network_referrals?: number;
  registered?: number;
  business_referrals?: number;
  organizations_created?: number;
  affiliate_referrals?: number;
  linked?: number;
  subscribed?: number;
  qualified?: number;
  conversion_rate?: number;
  upgrade_count?: number;
  upgrade_rate?: number;
  expected_pending_commission?: Amount;
}
