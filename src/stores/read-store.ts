import { fillGaps, type Reply } from '@/core/requests/fill-gaps';
import type { StoreProfile, StoreRecord, StoreSettings } from '@/records/store';
import { readSale } from '@/sales/read-sale';

const defaultSettings: StoreSettings = {
  receipt_capture_enabled: false,
  receipt_capture_enforced: false,
  fix_price_enforced: false,
  backorder_allowed: false,
  zero_payment_allowed: true,
  reservation_hold_days: 0,
  return_policy_mode: 'return_window',
  return_window_days: 7,
  return_approval_mode: 'auto',
  allow_sale_returns: true,
  track_all_activities: true,
  track_inventory_adjustments: true,
  notify_on_pending_sales: false,
  notify_on_new_customer: false,
  notify_daily_close_report: false,
  customer_tracking_enabled: true,
  receipt_generation_enabled: false,
  final_receipt_mode: 'manual',
  receipt_qr_enabled: false,
  qr_content_type: 'sale_ref',
  receipt_verification_url_configured: false,
};

const storeDefaults: StoreRecord = {
  id: 0,
  organization: 0,
  name: '',
  type: '',
  categories: [],
  about: '',
  banner: null,
  phone1: '',
  phone2: '',
  address: {},
  latitude: null,
  longitude: null,
  geofence_radius_m: 150,
  clock_in_grace_minutes: 15,
  attendance_enabled: false,
  timezone: '',
  weekly_hours: {},
  is_active: true,
  settings: defaultSettings,
};

export const readStoreSettings = (reply: Reply<StoreSettings> | undefined) => fillGaps(defaultSettings, reply);

type StoreReply = Reply<Omit<StoreRecord, 'settings'> & { settings: Reply<StoreSettings> }>;

export const readStore = (reply: StoreReply | undefined): StoreRecord => ({
  ...fillGaps(storeDefaults, { ...reply, settings: null }),
  settings: readStoreSettings(reply?.settings),
});

export function readStoreProfile(reply: Reply<StoreProfile> | undefined): StoreProfile {
  return {
    ...readStore(reply),
    stats: fillGaps({ sales_today: 0, sales_month: 0, sales_year: 0 }, reply?.stats),
    recent_sales: (reply?.recent_sales ?? []).map((sale) => readSale(sale)),
    recent_activities: reply?.recent_activities ?? [],
  };
}
