import type { StoreRecord, StoreSettings } from '@/records/store';
import type { Data } from '../core/data';
import type { OrganizationRow } from '../organizations/rows';
import type { StoreRow } from './rows';

const defaultStoreSettings: StoreRow['settings'] = {
  receipt_capture_enabled: false,
  receipt_capture_enforced: false,
  fix_price_enforced: false,
  backorder_allowed: false,
  zero_payment_allowed: false,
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
};

/** The default fields of a new store. */
export function newStore(organization: OrganizationRow): Omit<StoreRow, 'id' | 'name'> {
  const { settings } = organization;
  return {
    organization: organization.id,
    type: 'retail',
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
    timezone: organization.timezone,
    weekly_hours: {},
    is_active: true,
    settings: {
      ...defaultStoreSettings,
      receipt_generation_enabled: settings.default_receipt_generation_enabled,
      final_receipt_mode: settings.default_final_receipt_mode,
    },
  };
}

export function storeSettings(data: Data, store: StoreRow): StoreSettings {
  const verification = data.organizations.get(store.organization)?.settings.receipt_verification_base_url;
  return { ...store.settings, receipt_verification_url_configured: Boolean(verification) };
}

export function storeRecord(data: Data, store: StoreRow): StoreRecord {
  return { ...store, settings: storeSettings(data, store) };
}
