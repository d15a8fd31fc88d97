import { z } from 'zod';
import { isLive, storesOf } from '../core/access';
import { email, filled, form, json, part } from '../core/body';
import { newestFirst, page } from '../core/lists';
import { sum } from '../core/money';
import { refusal } from '../core/refusal';
import { created, del, get, patch, post } from '../core/route';
import { saveFile } from '../media/files';
import { lowStock, lowStockRecord, productsOf } from '../products/records';
import { endTrade } from '../purchases/closing';
import { salesOf, salesStats } from '../sales/figures';
import { storeRecord } from '../stores/records';
import { dashboard } from '../stores/routes';
import { currentMembership } from '../users/records';
import { logActivity } from './activities';
import { pendingApprovals } from './approvals';
import { createOrganization, isHandleFree, referrerOf, requireFreeHandle } from './create';
import { activityRecord, organizationRecord } from './records';
import { removeOrganization } from './remove';

export const handle = z
  .string()
  .regex(/^[a-z0-9]+(-[a-z0-9]+)*$/, 'must be made of small letters, digits and single hyphens')
  .max(100);

const organizationForm = {
  name: filled,
  slug: handle,
  brand_color: z.string().optional(),
  email: email.optional(),
  phone: z.string().optional(),
  country: filled,
  state: filled,
  city: filled,
  currency: z.string().regex(/^[A-Z]{3}$/, 'must be a currency code'),
  timezone: z.string().optional(),
  logo: part.file.optional(),
};

/** Names travel in a header as their UTF-8 bytes. */
function headerText(value: string | null): string {
  return Buffer.from(value ?? '', 'latin1').toString('utf8');
}

export const organizationRoutes = [
  get('/organizations/', { access: 'user' }, ({ data, user }) =>
    data.members
      .filter((row) => row.user === user.id && isLive(row))
      .flatMap((row) => data.organizations.get(row.organization) ?? [])
      .map((row) => organizationRecord(data, row)),
  ),

  get('/organizations/verify-slug/', { access: 'user' }, ({ data, url: { searchParams } }) => ({
    is_unique: isHandleFree(data, searchParams.get('slug') ?? '', Number(searchParams.get('exclude_org_id'))),
  })),

  post(
    '/organizations/',
    {
      access: 'user',
      body: form(
        { ...organizationForm, referrer_code: z.string().optional(), referral_source: z.string().optional() },
        ['location'],
      ),
    },
    async ({ data, user, body: { logo, referrer_code, ...values }, now }) => {
      requireFreeHandle(data, values.slug);
      const isFirst = !currentMembership(data, user);
      const referrer = referrerOf(data, user.id, referrer_code);
      const organization = createOrganization(data, user.id, {
        email: '',
        phone: '',
        brand_color: '#4b0082',
        timezone: 'Africa/Lagos',
        ...values,
        logo: logo ? await saveFile(data, 'logos', logo) : null,
        referrer,
        referral_source: referrer ? 'referral_code' : (values.referral_source ?? 'organic'),
        created_at: now,
      });
      if (isFirst) data.users.update(user.id, { organization: organization.id });
      return created(organizationRecord(data, organization));
    },
  ),

  get('/organizations/:organizationId/', { access: 'member' }, ({ data, organization }) =>
    organizationRecord(data, organization),
  ),

  patch(
    '/organizations/:organizationId/',
    { access: 'organization.manage', body: form(z.object(organizationForm).partial().shape) },
    async (call) => {
      const { data, organization, body } = call;
      const { logo, ...values } = body;
      if (values.slug) requireFreeHandle(data, values.slug, organization.id);
      data.organizations.update(organization.id, values);
      if (logo) data.organizations.update(organization.id, { logo: await saveFile(data, 'logos', logo) });
      logActivity(call, 'update', 'Changed the organization');
      return organizationRecord(data, organization);
    },
  ),

  del('/organizations/:organizationId/', { access: 'organization.delete' }, async (call) => {
    const { data, signInService, organization, headers, user } = call;
    if (headerText(headers.get('x-org-delete-confirmation')) !== organization.name.trim()) {
      throw refusal(400, 'Type the organization’s name to confirm.');
    }
    const identity = await signInService.verifyToken(headers.get('x-destructive-confirmation') ?? '');
    if (identity?.email !== user.email) throw refusal(403, 'Please confirm who you are and try again.');
    endTrade(call);
    removeOrganization(data, organization.id);
  }),

  get('/organizations/:organizationId/profile/', { access: 'member' }, (call) => {
    const { data, organization, standing, now } = call;
    const stores = storesOf(data, organization.id);
    const total_products = sum(stores, (store) => productsOf(data, store.id).length);
    return {
      ...organizationRecord(data, organization),
      stats: { ...salesStats(data, salesOf(data, standing.stores), organization, now), total_products },
    };
  }),

  get('/organizations/:organizationId/stores/', { access: 'member' }, ({ data, organization }) =>
    storesOf(data, organization.id).map((store) => storeRecord(data, store)),
  ),

  get('/organizations/:organizationId/approvals/', { access: 'member' }, pendingApprovals),

  get('/organizations/:organizationId/settings/', { access: 'member' }, ({ organization }) => organization.settings),

  patch(
    '/organizations/:organizationId/settings/',
    {
      access: 'organization.manage',
      body: json({
        track_activities: z.boolean().optional(),
        auto_cleanup_old_sales: z.boolean().optional(),
        sales_retention_days: z.number().int().min(1).optional(),
        expiry_warning_threshold: z.number().int().min(0).max(100).optional(),
        expiry_critical_threshold: z.number().int().min(0).max(100).optional(),
        receipt_verification_base_url: z.union([z.literal(''), z.url({ protocol: /^https$/ })]).optional(),
        default_receipt_generation_enabled: z.boolean().optional(),
        default_final_receipt_mode: z.enum(['never', 'manual', 'automatic']).optional(),
        require_expense_approval: z.boolean().optional(),
        auto_record_inventory_expenses: z.boolean().optional(),
      }),
    },
    (call) => {
      Object.assign(call.organization.settings, call.body);
      logActivity(call, 'update', 'Changed the organization’s settings');
    },
  ),

  get('/organizations/:organizationId/activities/', { access: 'member' }, ({ data, organization, url }) => {
    const actor = Number(url.searchParams.get('user') ?? 0);
    const rows = data.activities.filter(
      (row) => row.organization === organization.id && (!actor || row.user === actor),
    );
    return page(url, newestFirst(rows), (row) => activityRecord(data, row));
  }),

  get('/organizations/:organizationId/dashboard/', { access: 'member' }, ({ data, organization, standing, url }) =>
    dashboard(data, standing.stores, organization, url),
  ),

  get('/organizations/:organizationId/low-stock/', { access: 'inventory.view' }, ({ data, standing, url }) =>
    page(url, lowStock(data, standing.stores), (stocked) => lowStockRecord(data, stocked)),
  ),
];
