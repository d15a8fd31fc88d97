/** How a user or a business came to the app. Backends may send other values. */
export type ReferralSource = 'referral_code' | 'referral_link' | 'advertisement' | 'organic';

type Amount = number | string;
/** Missing amounts count as 0. */
type Amounts<Name extends string> = Partial<Record<Name, Amount | null>>;

/** The affiliate behind a referral code. */
export interface ReferralSponsor {
  display_name?: string | null;
  code: string;
  source?: string | null;
  joined_at?: string | null;
}

/** A user's own data in the affiliate programme. */
export interface ReferralProfile {
  code: string;
  /** A complete address, or a path of the public web site. */
  referral_link: string;
  has_referrer: boolean;
  /** False if the user can't add a sponsor any more. */
  can_attach_referrer?: boolean | null;
  sponsor?: ReferralSponsor | null;
  /** False marks an activated affiliate. */
  is_referrable?: boolean | null;
  is_active?: boolean | null;
  created_at?: string | null;
}

export interface AffiliateActivation {
  source: ReferralSource;
  code?: string;
}

export interface AffiliateTier {
  name?: string | null;
  title?: string | null;
  slug?: string | null;
  code?: string | null;
  description?: string | null;
  rank?: number | null;
  owners_target?: number | null;
  referrers_target?: number | null;
  network_target?: number | null;
  business_referrals_count?: number | null;
  owners_count?: number | null;
  network_referrals_count?: number | null;
  referrers_count?: number | null;
  unlocked?: boolean | null;
  complete?: boolean | null;
  achieved?: boolean | null;
  /** From 0 to 1. */
  progress?: number | null;
  subtitle?: string | null;
}

export type AffiliateTiers =
  | AffiliateTier[]
  | {
      tiers?: AffiliateTier[] | null;
      results?: AffiliateTier[] | null;
      achievements?: AffiliateTier[] | null;
      guide?: string | null;
      description?: string | null;
    };

export interface AffiliateDashboard {
  profile: { code: string; referral_link: string; display_name?: string | null; first_name?: string | null };
  earnings: Amounts<'total' | 'this_month' | 'withdrawable' | 'pending'>;
  stats: {
    business_referrals?: number | null;
    owner_affiliates?: number | null;
    affiliate_referrals?: number | null;
    network_referrals?: number | null;
    referrers?: number | null;
    conversion_rate?: Amount | null;
  };
  tiers?: AffiliateTiers | null;
  guide?: string | null;
}

export interface NetworkMember {
  id: number;
  code?: string | null;
  child_code?: string | null;
  child_display_name?: string | null;
  display_name?: string | null;
  joined_at?: string | null;
  created_at?: string | null;
  source?: string | null;
  qualified_businesses?: number | null;
  qualified_owners?: number | null;
}

export interface AffiliateNetwork {
  sponsor: ReferralSponsor | null;
  level1?: NetworkMember[] | null;
  direct_referrals?: NetworkMember[] | null;
  level2?: NetworkMember[] | null;
}

/** A business that the affiliate referred. */
export interface OwnerAffiliate {
  id: number;
  organization_name: string;
  /** Missing if the business has no plan. */
  current_plan?: string | null;
  store_count: number;
  status: string;
  total_earned: Amount;
  last_upgrade_at?: string | null;
}

export interface AffiliateCommission {
  id: number;
  organization_name: string;
  plan_name?: string | null;
  monthly_basis?: Amount | null;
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
  wallet?: Amounts<'direct' | 'level1' | 'level2' | 'total'> | null;
}

/** Rates are percentages: 12.5 means 12.5 %. */
export interface AffiliateCampaign {
  name: string;
  description?: string | null;
  plan?: {
    short_duration_basis_rate?: Amount | null;
    long_duration_basis_rate?: Amount | null;
    level1_rate?: Amount | null;
    level2_rate?: Amount | null;
    max_depth?: number | null;
  } | null;
}

export interface AffiliateInsights {
  network_referrals?: number | null;
  registered?: number | null;
  business_referrals?: number | null;
  organizations_created?: number | null;
  affiliate_referrals?: number | null;
  linked?: number | null;
  subscribed?: number | null;
  qualified?: number | null;
  conversion_rate?: Amount | null;
  upgrade_count?: number | null;
  upgrade_rate?: Amount | null;
  expected_pending_commission: Amount;
}
