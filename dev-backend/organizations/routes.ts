import { z } from 'zod';
import { grants, isLive, storesOf } from '../core/access';
import { filled, form, json, part } from '../core/body';
import type { Data } from '../core/data';
import { sum } from '../core/money';
import { newestFirst, page } from '../core/paging';
import { denied, invalid, notFound, refusal } from '../core/refusal';
import { type Call, created, del, get, patch, post, put } from '../core/route';
import { saveFile } from '../media/files';
import { isLow, productsOf, stockedVariants, variantRecord } from '../products/records';
import { revenue, salesOf, salesStats, soldBetween } from '../sales/figures';
import { saleRecord, saleTotals } from '../sales/records';
import type { SignInService } from '../sign-in-service/service';
import { storeRecord } from '../stores/records';
import { dashboard } from '../stores/routes';
import { person } from '../users/person';
import { logActivity } from './activities';
import { pendingApprovals } from './approvals';
import { createOrganization, isHandleFree, referrerOf, requireFreeHandle } from './create';
import { activityRecord, memberRecord, organizationRecord, responsibilityRecord } from './records';
import { endMembership, removeOrganization } from './remove';
import type { MembershipRow } from './rows';

export const handle = z
  .string()
  .regex(/^[a-z0-9]+(-[a-z0-9]+)*$/, 'must be made of small letters, digits and single hyphens')
  .max(100);

const organizationForm = {
  name: filled,
  slug: handle,
  brand_color: z.string().optional(),
  email: z.union([z.literal(''), z.email()]).optional(),
  phone: z.string().optional(),
  country: filled,
  state: filled,
  city: filled,
  currency: z.string().regex(/^[A-Z]{3}$/, 'must be a currency code'),
  timezone: z.string().optional(),
  logo: part.file.optional(),
};

/** What was sold in the stores where the caller works. */
function visibleSales({ data, standing }: Pick<Call<string, unknown, 'member'>, 'data' | 'standing'>) {
  return salesOf(data, standing.stores);
}

function memberOf(data: Data, organization: number, id: number): MembershipRow {
  const membership = data.members.get(id);
  if (membership?.organization !== organization) throw notFound('Member');
  return membership;
}

/** Only leaders decide about leaders, and nobody about the owner. */
export function requireSay(
  call: Pick<Call<string, unknown, 'member'>, 'data' | 'standing'>,
  membership: MembershipRow,
) {
  const role = call.data.roles.get(membership.role)?.name;
  if (role === 'owner' || (role === 'partner' && !call.standing.isLeader)) throw denied();
}

/** Names travel in a header as their UTF-8 bytes. */
function headerText(value: string | null): string {
  return Buffer.from(value ?? '', 'latin1').toString('utf8');
}

export function organizationRoutes(signInService: Pick<SignInService, 'verifyToken'>) {
  return [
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
        body: form({
          ...organizationForm,
          referrer_code: z.string().optional(),
          referral_source: z.string().optional(),
        }),
      },
      async ({ data, user, body: { logo, referrer_code, ...values }, now }) => {
        requireFreeHandle(data, values.slug);
        const referrer = referrerOf(data, referrer_code);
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
        if (!user.organization) data.users.update(user.id, { organization: organization.id });
        return created(organizationRecord(data, organization));
      },
    ),

    get('/organizations/:orgId/', { access: 'member' }, ({ data, organization }) =>
      organizationRecord(data, organization),
    ),

    patch(
      '/organizations/:orgId/',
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

    del('/organizations/:orgId/', { access: 'organization.delete' }, ({ data, organization, headers, user }) => {
      if (headerText(headers.get('x-org-delete-confirmation')) !== organization.name.trim()) {
        throw refusal(400, 'Type the organization’s name to confirm.');
      }
      const identity = signInService.verifyToken(headers.get('x-destructive-confirmation') ?? '');
      if (identity?.email !== user.email) throw refusal(403, 'Please confirm who you are and try again.');
      removeOrganization(data, organization.id);
    }),

    get('/organizations/:orgId/profile/', { access: 'member' }, (call) => {
      const { data, organization, now } = call;
      const { sales_today, sales_week, sales_month } = salesStats(visibleSales(call), organization, now);
      const stores = storesOf(data, organization.id);
      const total_products = stores.reduce((total, store) => total + productsOf(data, store.id).length, 0);
      return {
        ...organizationRecord(data, organization),
        stats: { sales_today, sales_week, sales_month, total_products },
      };
    }),

    get('/organizations/:orgId/stores/', { access: 'member' }, ({ data, organization }) =>
      storesOf(data, organization.id).map((store) => storeRecord(data, store)),
    ),

    get('/organizations/:orgId/approvals/', { access: 'member' }, pendingApprovals),

    get('/organizations/:orgId/settings/', { access: 'member' }, ({ organization }) => organization.settings),

    patch(
      '/organizations/:orgId/settings/',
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
        return call.organization.settings;
      },
    ),

    get('/organizations/:orgId/activities/', { access: 'member' }, ({ data, organization, standing, user, url }) => {
      const actor = Number(url.searchParams.get('user') ?? 0);
      if (actor !== user.id && !grants(standing, 'organization.view')) throw denied();
      const rows = data.activities.filter(
        (row) => row.organization === organization.id && (!actor || row.user === actor),
      );
      return page(url, newestFirst(rows), (row) => activityRecord(data, row));
    }),

    get('/organizations/:orgId/members/', { access: 'organization.members.view' }, ({ data, organization, url }) => {
      const past = url.searchParams.get('status') === 'past';
      return data.members
        .filter((row) => row.organization === organization.id && (row.status === 'inactive') === past)
        .map((row) => memberRecord(data, row));
    }),

    get('/organizations/:orgId/members/:memberId/profile/', { access: 'member' }, (call) => {
      const { data, organization, standing, params, user, now } = call;
      const membership = memberOf(data, organization.id, params.memberId);
      if (membership.user !== user.id && !grants(standing, 'organization.members.view')) throw denied();
      const sales = visibleSales(call).filter((sale) => sale.sold_by === membership.user);
      const { sales_week: _, ...stats } = salesStats(sales, organization, now);
      return {
        ...memberRecord(data, membership),
        stats,
        recent_sales: sales.slice(0, 5).map((sale) => saleRecord(data, sale)),
        recent_activities: newestFirst(
          data.activities.filter((row) => row.organization === organization.id && row.user === membership.user),
        )
          .slice(0, 5)
          .map((row) => activityRecord(data, row)),
      };
    }),

    put(
      '/organizations/:orgId/members/:memberId/responsibilities/',
      { access: 'organization.members.manage', body: json({ responsibility_ids: z.array(z.number()) }) },
      (call) => {
        const { data, organization, params, body } = call;
        const membership = memberOf(data, organization.id, params.memberId);
        requireResponsibilities(data, organization.id, body.responsibility_ids);
        data.members.update(membership.id, { responsibilities: body.responsibility_ids });
        return memberRecord(data, membership);
      },
    ),

    del('/organizations/:orgId/members/:memberId/', { access: 'organization.members.manage' }, (call) => {
      const { data, organization, params, now, user } = call;
      const membership = memberOf(data, organization.id, params.memberId);
      requireSay(call, membership);
      if (membership.user === user.id) throw refusal(400, 'You can’t remove yourself.');
      endMembership(data, membership, now);
      logActivity(call, 'delete', `Removed ${person(data, membership.user)?.full_name} from the organization`);
    }),

    get('/organizations/:orgId/responsibilities/', { access: 'member' }, ({ data, organization }) =>
      data.responsibilities.filter((row) => row.organization === organization.id).map(responsibilityRecord),
    ),

    post(
      '/organizations/:orgId/responsibilities/',
      { access: 'organization.members.manage', body: json({ name: filled, description: z.string().optional() }) },
      ({ data, organization, body }) => {
        const values = { description: '', ...body, organization: organization.id };
        return created(responsibilityRecord(data.responsibilities.insert(values)));
      },
    ),

    get('/organizations/:orgId/sales/', { access: 'sale.view' }, (call) => {
      const { data, organization, url } = call;
      const { searchParams } = url;
      const seller = Number(searchParams.get('user') ?? 0);
      const sales = visibleSales(call).filter((sale) => !seller || sale.sold_by === seller);
      const span = soldBetween(sales, organization, searchParams.get('start_date'), searchParams.get('end_date'));
      return page(url, span, (sale) => saleRecord(data, sale));
    }),

    get('/organizations/:orgId/sales/close-report/', { access: 'sale.view' }, (call) => {
      const date = call.url.searchParams.get('date');
      if (!date) throw invalid({ date: 'Date is required.' });
      const sales = soldBetween(visibleSales(call), call.organization, date, date);
      return {
        date,
        sales_count: sales.length,
        revenue: revenue(sales),
        amount_due: sum(sales, (sale) => saleTotals(sale).amount_due),
      };
    }),

    get('/organizations/:orgId/dashboard/', { access: 'member' }, (call) => {
      const { searchParams } = call.url;
      const from = searchParams.get('start_date');
      const sales = soldBetween(visibleSales(call), call.organization, from, searchParams.get('end_date'));
      return dashboard(call.data, call.standing.stores, sales);
    }),

    get('/organizations/:orgId/low-stock/', { access: 'inventory.view' }, ({ data, standing, url }) =>
      page(
        url,
        stockedVariants(data, standing.stores).filter(({ stock }) => isLow(stock)),
        (stocked) => ({
          store: { id: stocked.stock.store, name: data.stores.get(stocked.stock.store)?.name },
          product_id: stocked.product.id,
          variant_id: stocked.variant.id,
          product_title: stocked.product.title,
          variant_label: variantRecord(stocked).label,
          available_qty: variantRecord(stocked).available_qty,
          quantity: stocked.stock.quantity,
          low_stock_threshold: stocked.stock.low_stock_threshold,
        }),
      ),
    ),
  ];
}

export function requireResponsibilities(data: Data, organization: number, ids: number[]): void {
  if (ids.some((id) => data.responsibilities.get(id)?.organization !== organization)) {
    throw invalid({ responsibility_ids: 'One of these responsibilities does not exist.' });
  }
}
