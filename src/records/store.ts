import type { ActivityEntry } from './activity';
import type { NamedRef, PostalAddress } from './person';
import type { Sale } from './sale';
import type { MediaValue } from './upload';

export type FinalReceiptMode = 'never' | 'manual' | 'automatic';

/** The operating rules of one store. */
export interface StoreSettings {
  receipt_capture_enabled: boolean;
  receipt_capture_enforced: boolean;
  fix_price_enforced: boolean;
  backorder_allowed: boolean;
  zero_payment_allowed: boolean;
  reservation_hold_days: number;
  return_policy_mode: 'return_window' | 'warranty';
  return_window_days: number;
  return_approval_mode: 'auto' | 'manual';
  allow_sale_returns: boolean;
  track_all_activities: boolean;
  track_inventory_adjustments: boolean;
  notify_on_pending_sales: boolean;
  notify_on_new_customer: boolean;
  notify_daily_close_report: boolean;
  customer_tracking_enabled: boolean;
  receipt_generation_enabled: boolean;
  final_receipt_mode: FinalReceiptMode;
  receipt_qr_enabled: boolean;
  qr_content_type: 'sale_ref' | 'verification_url';
  /** Set by the backend alone: the organization has an address for receipt verification. */
  receipt_verification_url_configured: boolean;
}

/** A store of an organization. */
export interface StoreRecord {
  id: number;
  organization: number;
  name: string;
  type: string;
  /** Values of the platform's product categories. */
  categories: string[];
  about: string;
  banner: string | null;
  phone1: string;
  phone2: string;
  address: PostalAddress;
  latitude: number | null;
  longitude: number | null;
  geofence_radius_m: number;
  clock_in_grace_minutes: number;
  attendance_enabled: boolean;
  /** Empty: the organization's. */
  timezone: string;
  weekly_hours: Record<string, unknown>;
  is_active: boolean;
  settings: StoreSettings;
  /** What the user may do there, where it is the user's current store. */
  permissions?: string[] | Record<string, string[]> | null;
}

/** A store as other records mention it. */
export interface ListedStore extends NamedRef {
  banner?: string | null;
  address?: PostalAddress | null;
  /** Unless it says otherwise, it is. */
  is_active?: boolean | null;
}

/** The store in which the user works, with what they may do there. */
export interface CurrentStore extends ListedStore, Pick<StoreRecord, 'permissions'> {
  settings?: Partial<StoreSettings> | null;
}

/** A store with what went on there lately. */
export interface StoreProfile extends StoreRecord {
  stats: { sales_today: number; sales_month: number; sales_year: number };
  recent_sales: Sale[];
  recent_activities: ActivityEntry[];
}

/** What a store is saved from. Without an id it is a new one. */
export interface StoreDraft extends Partial<Omit<StoreRecord, 'banner' | 'settings' | 'permissions'>> {
  /** Sent only when it is a newly picked file. */
  banner?: MediaValue | null;
}

/** One group of the platform's tree of product categories. */
export interface PlatformCategoryGroup {
  title: string;
  value: string;
  data: StoreCategoryOption[];
}

export interface StoreCategoryOption {
  label: string;
  value: string;
}

/** The figures of a store's or an organization's dashboard for a span of dates. */
export interface DashboardSummary {
  total_sales_count?: number | null;
  pending_sales_count?: number | null;
  low_stock_count?: number | null;
  has_product?: boolean | null;
}
