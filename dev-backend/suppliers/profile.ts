import { z } from 'zod';
import type { SupplierAnalytics, SupplierProfile } from '@/records/supplier';
import { email, json, phone } from '../core/body';
import { invalid, notFound, refusal } from '../core/refusal';
import { created, get, type MemberCall, patch, post, put } from '../core/route';
import { logActivity } from '../organizations/activities';
import { profileOf } from './directory';
import type { SupplierProfileRow } from './rows';

const businessTypes = z.array(z.enum(['retail', 'wholesale', 'manufacturer', 'distributor']));

const fields = {
  about: z.string().trim().max(500, 'must have at most 500 characters'),
  website: z.union([z.literal(''), z.url('must be a web address')]),
  phone,
  email,
  /** Kept as decimal text, also if it comes as a number. */
  minimum_order: z
    .union([z.number(), z.string().regex(/^\d+(\.\d+)?$/)], 'must be an amount')
    .transform((amount) => Number(amount).toFixed(2))
    .nullable(),
  payment_terms: z.string().trim().max(120, 'must have at most 120 characters'),
  lead_time_days: z.int('must be a whole number of days').min(0, 'must be zero or more').nullable(),
  visibility: z.enum(['public', 'private', 'invite_only']),
  invite_code: z.string().trim(),
  is_active: z.boolean(),
};
const body = json(fields);

function checkCode({ visibility, invite_code }: Pick<SupplierProfile, 'visibility' | 'invite_code'>): void {
  if (visibility !== 'invite_only' || (invite_code ?? '').length >= 4) return;
  throw invalid({ invite_code: 'Invite code must have at least 4 characters.' });
}

function requireProfile({ data, organization }: Pick<MemberCall, 'data' | 'organization'>): SupplierProfileRow {
  const profile = profileOf(data, organization.id);
  if (!profile) throw notFound('Supplier profile');
  return profile;
}

const path = '/organizations/:organizationId/supplier-profile/';
const typesPath = '/organizations/:organizationId/business-types/';
const manager = { access: 'supplier.manage' } as const;

export const profileRoutes = [
  get(path, { access: 'member' }, ({ data, organization }) => profileOf(data, organization.id)),

  post(path, { ...manager, body }, (call) => {
    const { data, organization } = call;
    if (profileOf(data, organization.id)) throw refusal(409, `${organization.name} is a supplier already.`);
    checkCode(call.body);
    logActivity(call, 'create', 'Became a supplier');
    const profile = { ...call.body, organization: organization.id, business_types: [], verification_status: null };
    return created(data.supplierProfiles.insert({ ...profile, delivery_regions: [] }));
  }),

  patch(path, { ...manager, body }, (call) => {
    const profile = requireProfile(call);
    checkCode(call.body);
    logActivity(call, 'update', 'Changed the supplier profile');
    return call.data.supplierProfiles.update(profile.id, call.body);
  }),

  put(typesPath, { ...manager, body: json({ types: businessTypes.min(1, 'must not be empty') }) }, (call) => {
    const profile = requireProfile(call);
    call.data.supplierProfiles.update(profile.id, { business_types: call.body.types });
  }),

  /** The request stays pending, since nobody verifies here. A verified supplier stays verified. */
  post(
    '/organizations/:organizationId/verification-request/',
    { ...manager, body: json({ notes: z.string() }) },
    (call) => {
      const profile = requireProfile(call);
      if (profile.verification_status === 'pending') throw refusal(409, 'Your last request is still being looked at.');
      logActivity(call, 'update', 'Asked for verification as a supplier');
      if (profile.verification_status !== 'verified') profile.verification_status = 'pending';
      return profile;
    },
  ),

  get(
    '/organizations/:organizationId/supplier-analytics/',
    { access: 'member' },
    ({ data, organization }): SupplierAnalytics => {
      const customers = data.relationships.filter(({ supplier }) => supplier === organization.id);
      const orders = data.purchaseOrders.filter(({ supplier }) => supplier === organization.id);
      return {
        customers: customers.filter(({ status }) => status === 'accepted').length,
        pending_requests: customers.filter(({ status }) => status === 'pending').length,
        open_purchase_orders: orders.filter(({ status }) => !['draft', 'completed', 'cancelled'].includes(status))
          .length,
        catalog_items: data.catalogItems.where('organization', organization.id).length,
      };
    },
  ),
];
