import { getCityLabel } from '@/core/formats/text';
import type { PublicSupplierProfile, SupplierSearchResult } from '@/records/supplier';
import type { Data } from '../core/data';
import { notFound } from '../core/refusal';
import { get } from '../core/route';
import { connectionOf } from './partners';
import type { SupplierProfileRow } from './rows';

export const profileOf = (data: Data, organization: number): SupplierProfileRow | undefined =>
  data.supplierProfiles.where('organization', organization)[0];

/**
 * Private suppliers show only to their customers, and no supplier shows to a buyer that it has blocked. Everybody finds
 * invite-only suppliers, since buyers with a code have to find them.
 */
function isVisible(data: Data, { organization, is_active, visibility }: SupplierProfileRow, viewer: number): boolean {
  if (organization === viewer) return true;
  const status = connectionOf(data, viewer, organization)?.status;
  return is_active !== false && status !== 'blocked' && (visibility !== 'private' || status === 'accepted');
}

/** The profile of a supplier. Throws "not found" where the viewer can't see it. */
export function requireSupplier(data: Data, organization: number, viewer: number): SupplierProfileRow {
  const profile = profileOf(data, organization);
  if (!profile || !isVisible(data, profile, viewer)) throw notFound('Supplier');
  return profile;
}

/** Each rating is the mean of its four marks. */
export function ratingOf(data: Data, supplier: number): { average_rating?: string; rating_count: number } {
  const ratings = data.supplierRatings.where('supplier_organization_id', supplier);
  if (!ratings.length) return { rating_count: 0 };
  const total = ratings.reduce(
    (marks, { delivery, quality, communication, pricing }) =>
      marks + (delivery + quality + communication + pricing) / 4,
    0,
  );
  return { average_rating: (total / ratings.length).toFixed(2), rating_count: ratings.length };
}

function searchResult(data: Data, profile: SupplierProfileRow): SupplierSearchResult {
  const { organization, verification_status, about, business_types } = profile;
  const { name = '', city, state } = data.organizations.get(organization) ?? {};
  const { average_rating } = ratingOf(data, organization);
  return {
    organization_id: organization,
    name,
    city: getCityLabel(city),
    state,
    average_rating,
    verification_status,
    about,
    business_types,
  };
}

const plain = (text: string) => text.normalize('NFD').replaceAll(/\p{M}/gu, '').replaceAll(/[_-]/g, ' ').toLowerCase();

/** Verified suppliers come first, then those with better ratings. */
const byTrust = (a: SupplierSearchResult, b: SupplierSearchResult) =>
  Number(b.verification_status === 'verified') - Number(a.verification_status === 'verified') ||
  Number(b.average_rating ?? 0) - Number(a.average_rating ?? 0) ||
  a.name.localeCompare(b.name);

export const directoryRoutes = [
  get('/suppliers/', { access: 'member' }, ({ data, organization, url }): SupplierSearchResult[] => {
    const wanted = plain(url.searchParams.get('q')?.trim() ?? '');
    const type = url.searchParams.get('type');
    return data.supplierProfiles
      .filter((profile) => profile.organization !== organization.id && isVisible(data, profile, organization.id))
      .filter(({ business_types }) => !type || business_types.some((own) => own === type))
      .map((profile) => searchResult(data, profile))
      .filter(({ name, city = '' }) => plain(`${name}\n${city}`).includes(wanted))
      .sort(byTrust);
  }),

  get('/suppliers/:supplier/', { access: 'member' }, ({ data, organization, params }): PublicSupplierProfile => {
    const profile = requireSupplier(data, Number(params.supplier), organization.id);
    const { verification_status, about, business_types, minimum_order, payment_terms, lead_time_days } = profile;
    return {
      organization_name: data.organizations.get(profile.organization)?.name ?? '',
      ...ratingOf(data, profile.organization),
      verification_status,
      about,
      business_types,
      minimum_order,
      payment_terms,
      lead_time_days,
      delivery_regions: profile.delivery_regions,
    };
  }),
];
