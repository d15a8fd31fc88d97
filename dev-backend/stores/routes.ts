import { z } from 'zod';
import type { OrganizationMember } from '@/records/organization';
import type { DashboardSummary, StoreSettings } from '@/records/store';
import { grants, requireAccess, requireStanding } from '../core/access';
import { filled, form, json, part } from '../core/body';
import type { Data } from '../core/data';
import { filterByQuery, newestFirst, page } from '../core/lists';
import { denied, invalid } from '../core/refusal';
import { created, del, get, patch, post } from '../core/route';
import { saveFile } from '../media/files';
import { logActivity } from '../organizations/activities';
import { activityRecord, latestWork, memberRecord } from '../organizations/records';
import { removeStore } from '../organizations/remove';
import type { OrganizationRow, StoreMemberRow } from '../organizations/rows';
import { lowStock, productsOf } from '../products/records';
import { endOrders } from '../purchases/closing';
import { saleDay, salesOf, salesStats } from '../sales/figures';
import { saleTotals } from '../sales/totals';
import { categoryOptions, categoryTree } from './categories';
import { newStore, storeRecord, storeSettings } from './records';
import type { StoreRow } from './rows';

const phone = z.string().regex(/^(\+\d{7,15})?$/, 'must be a number in international form');
const hours = part.json(z.record(z.string(), z.unknown()));

const storeForm = form(
  {
    name: filled,
    about: z.string(),
    type: z.enum(['retail', 'supermarket', 'pharmacy', 'restaurant', 'warehouse', 'other']),
    categories: part.list(z.enum(categoryOptions.map((option) => option.value) as [string, ...string[]])),
    address: part.json(z.strictObject({ state: z.string(), city: z.string(), street: z.string() }).partial()),
    phone1: phone.optional(),
    phone2: phone.optional(),
    latitude: part.number.optional(),
    longitude: part.number.optional(),
    geofence_radius_m: part.number.optional(),
    clock_in_grace_minutes: part.number.optional(),
    attendance_enabled: part.flag.optional(),
    timezone: z.string().optional(),
    weekly_hours: hours.optional(),
    organization: part.number,
    banner: part.file.optional(),
  },
  ['id'],
);

type StoreForm = z.infer<typeof storeForm.schema>;

/** The app sends no country, so the stored one stays. */
async function storeValues(data: Data, { banner, ...values }: StoreForm, known: StoreRow['address']) {
  const store = { ...values, address: { ...known, ...values.address } };
  return banner ? { ...store, banner: await saveFile(data, 'banners', banner) } : store;
}

/** The member list of a store has its own ids, beside the membership's. */
function storeMemberRecord(data: Data, row: StoreMemberRow): OrganizationMember {
  const membership = data.members.get(row.membership);
  if (!membership) throw new Error(`Store member ${row.id} has no membership`);
  return {
    ...memberRecord(data, membership),
    id: row.id,
  };
}

/** The dashboard figures of some stores for the days in the query. */
export function dashboard(data: Data, stores: number[], organization: OrganizationRow, url: URL): DashboardSummary {
  const sales = filterByQuery(url, salesOf(data, stores), { day: (sale) => saleDay(sale, organization) });
  return {
    total_sales_count: sales.length,
    pending_sales_count: sales.filter((sale) => saleTotals(data, sale).status === 'active').length,
    low_stock_count: lowStock(data, stores).length,
    has_product: stores.some((store) => productsOf(data, store).length > 0),
  };
}

const choice = z.boolean().optional();
const days = z.number().int().min(0).optional();

export const storeRoutes = [
  get('/categories/tree/', { access: 'public' }, () => categoryTree),

  post('/stores/', { access: 'user', body: storeForm }, async ({ data, user, body, now }) => {
    const organization = data.organizations.get(body.organization);
    if (!organization) throw invalid({ organization: 'This organization does not exist.' });
    requireAccess('store.create', requireStanding(data, user.id, organization));
    const store = data.stores.insert({
      ...newStore(organization),
      ...(await storeValues(data, body, { country: organization.country })),
    });
    logActivity({ data, now, user, organization }, 'create', `Opened the store ${store.name}`, store.id);
    return created(storeRecord(data, store));
  }),

  get('/stores/:storeId/', { access: 'member' }, ({ data, store }) => storeRecord(data, store)),

  patch('/stores/:storeId/', { access: 'store.manage', body: storeForm }, async (call) => {
    const { data, store, body } = call;
    if (body.organization !== store.organization) {
      throw invalid({ organization: 'A store stays in its organization.' });
    }
    data.stores.update(store.id, await storeValues(data, body, store.address));
    logActivity(call, 'update', `Changed the store ${store.name}`, store.id);
    return storeRecord(data, store);
  }),

  del('/stores/:storeId/', { access: 'store.delete' }, (call) => {
    endOrders(call);
    removeStore(call.data, call.store.id);
    logActivity(call, 'delete', `Deleted the store ${call.store.name}`);
  }),

  get('/stores/:storeId/profile/', { access: 'member' }, ({ data, store, organization, now }) => {
    const sales = salesOf(data, [store.id]);
    const { sales_today, sales_month, sales_year } = salesStats(data, sales, organization, now);
    return {
      ...storeRecord(data, store),
      stats: { sales_today, sales_month, sales_year },
      ...latestWork(data, sales, (row) => row.store === store.id),
    };
  }),

  get('/stores/:storeId/categories/', { access: 'member' }, ({ store }) =>
    categoryOptions.filter((option) => store.categories.includes(option.value)),
  ),

  get('/stores/:storeId/members/', { access: 'member' }, ({ data, store }) =>
    data.storeMembers.filter((row) => row.store === store.id).map((row) => storeMemberRecord(data, row)),
  ),

  get('/stores/:storeId/members/:storeMemberId/profile/', { access: 'member' }, (call) => {
    const { data, store, organization, storeMember, now, user, standing } = call;
    const record = storeMemberRecord(data, storeMember);
    if (record.user.id !== user.id && !grants(standing, 'store.manage')) throw denied();
    const sales = salesOf(data, [store.id]).filter((sale) => sale.sold_by === record.user.id);
    const { sales_week: _, ...stats } = salesStats(data, sales, organization, now);
    return {
      ...record,
      stats,
      ...latestWork(data, sales, (row) => row.store === store.id && row.user === record.user.id),
    };
  }),

  del('/stores/:storeId/members/:storeMemberId/', { access: 'store.manage' }, ({ data, storeMember }) => {
    data.storeMembers.remove(storeMember.id);
  }),

  get('/stores/:storeId/activities/', { access: 'member' }, ({ data, store, url }) =>
    page(url, newestFirst(data.activities.filter((row) => row.store === store.id)), (row) => activityRecord(data, row)),
  ),

  get('/stores/:storeId/dashboard/', { access: 'member' }, ({ data, store, organization, url }) =>
    dashboard(data, [store.id], organization, url),
  ),

  get('/stores/:storeId/settings/', { access: 'member' }, ({ data, store }) => storeSettings(data, store)),

  patch(
    '/stores/:storeId/settings/',
    {
      access: 'store.manage',
      body: json({
        receipt_capture_enabled: choice,
        receipt_capture_enforced: choice,
        fix_price_enforced: choice,
        backorder_allowed: choice,
        zero_payment_allowed: choice,
        reservation_hold_days: days,
        return_policy_mode: z.enum(['return_window', 'warranty']).optional(),
        return_window_days: days,
        return_approval_mode: z.enum(['auto', 'manual']).optional(),
        allow_sale_returns: choice,
        track_all_activities: choice,
        track_inventory_adjustments: choice,
        notify_on_pending_sales: choice,
        notify_on_new_customer: choice,
        notify_daily_close_report: choice,
        customer_tracking_enabled: choice,
        receipt_generation_enabled: choice,
        final_receipt_mode: z.enum(['never', 'manual', 'automatic']).optional(),
        receipt_qr_enabled: choice,
        qr_content_type: z.enum(['sale_ref', 'verification_url']).optional(),
      }),
    },
    (call): StoreSettings => {
      Object.assign(call.store.settings, call.body);
      logActivity(call, 'update', `Changed the settings of ${call.store.name}`, call.store.id);
      return storeSettings(call.data, call.store);
    },
  ),
];
