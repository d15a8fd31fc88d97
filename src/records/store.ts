import type { ActivityEntry } from './activity';
import type { NamedRef, PostalAddress } from './person';
import type { Sale } from './sale';
import type { MediaValue } from './upload';

export type FinalReceiptMode = 'never' | 'manual' | 'automatic';

/** The rules of a store. */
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
  /** Set by the backend if the organization has an address at which receipts can be checked. */
  receipt_verification_url_configured: boolean;
}

/** A store of an organization. */
export interface StoreRecord {
  id: number;
  organization: number;
  name: string;
  type: string;
  /** Ids of the app's product categories. */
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
  /** If it is empty, the organization's counts. */
  timezone: string;
  weekly_hours: Record<string, unknown>;
  is_active: boolean;
  settings: StoreSettings;
  /** The user's permissions, for their current store. */
  permissions?: string[] | Record<string, string[]> | null;
}

/** A store in another record. */
export interface ListedStore extends NamedRef {
  banner?: string | null;
  address?: PostalAddress | null;
  /** True if missing. */
  is_active?: boolean | null;
}

/** The current store with the user's permissions. */
export interface CurrentStore extends ListedStore, Pick<StoreRecord, 'permissions'> {
  settings?: Partial<StoreSettings> | null;
}

/** A store with its latest activity. */
export interface StoreProfile extends StoreRecord {
  stats: { sales_today: number; sales_month: number; sales_year: number };
  recent_sales: Sale[];
  recent_activities: ActivityEntry[];
}

/** The fields of a save. A new store has no id. */
export interface StoreDraft extends Partial<Omit<StoreRecord, 'banner' | 'settings' | 'permissions'>> {
  /** Only sent if it is a new file. */
  banner?: MediaValue | null;
}

/** A group of the app's product categories. */
export interface PlatformCategoryGroup {
  title: string;
  value: string;
  data: StoreCategoryOption[];
}

export interface StoreCategoryOption {
  label: string;
  value: string;
}

/** The numbers of a dashboard for a period. */
export interface DashboardSummary {
  total_sales_count?: number | null;
  pending_sales_count?: number | null;
  low_stock_count?: number | null;
  has_product?: boolean | null;
}
