import { z } from 'zod';
import { INSIGHT_CAPABILITIES } from '@/insights/access';
import type { InsightCapability, InsightsQueryParams } from '@/records/insights';
import { grants, type Standing } from '../core/access';
import { checkBody, day, form, part } from '../core/body';
import type { Data } from '../core/data';
import { dayIn, daysAfter } from '../core/days';
import { denied, invalid } from '../core/refusal';
import type { MemberCall } from '../core/route';
import type { OrganizationRow } from '../organizations/rows';

/** The stores and days of a report, and the figures that the caller may see. */
export interface ReportScope {
  organization: OrganizationRow;
  standing: Standing;
  /** The requested store; null for all stores where the caller works. */
  store: number | null;
  stores: number[];
  /** The first and last calendar day, in the business's time zone. */
  first: string;
  last: string;
  now: string;
  /** Customers count as dormant this many days after their last purchase. */
  dormantDays: number;
  /** An order counts as late this many days after it was sent. */
  delayedDays: number;
  /** Reports leave out all other figures. */
  sees: Record<InsightCapability, boolean>;
}

const usualDays = 30;

/** Figures for all stores need a second right, `insights.organization.…`. */
function capabilitiesOf(standing: Standing, store: number | null): ReportScope['sees'] {
  const isGranted = (name: InsightCapability) =>
    grants(standing, `insights.${name}`) && (store !== null || grants(standing, `insights.organization.${name}`));
  return Object.fromEntries(INSIGHT_CAPABILITIES.map((name) => [name, isGranted(name)])) as ReportScope['sees'];
}

export function scopeOf(
  { organization, standing, now }: Pick<MemberCall, 'organization' | 'standing' | 'now'>,
  { store_id, days, start_date, end_date, dormant_days, delayed_days }: InsightsQueryParams,
): ReportScope {
  const store = store_id ?? null;
  if (store !== null && !standing.stores.includes(store)) throw denied();
  const last = end_date || dayIn(organization.timezone, now);
  const first = start_date || daysAfter(last, 1 - (days ?? usualDays));
  if (first > last) throw invalid({ end_date: 'The last day lies before the first one.' });
  const stores = store === null ? standing.stores : [store];
  return {
    organization,
    standing,
    store,
    stores,
    first,
    last,
    now,
    dormantDays: dormant_days ?? 60,
    delayedDays: delayed_days ?? 7,
    sees: capabilitiesOf(standing, store),
  };
}

export type Period = Pick<ReportScope, 'organization' | 'first' | 'last'>;

/** Compares days in the business's time zone. */
export function isWithin({ organization, first, last }: Period, moment: string): boolean {
  const day = dayIn(organization.timezone, moment);
  return day >= first && day <= last;
}

/** Caches a result for as long as one request is answered. */
export function oncePerScope<Result extends object>(
  compute: (data: Data, scope: ReportScope) => Result,
): (data: Data, scope: ReportScope) => Result {
  const cache = new WeakMap<ReportScope, Result>();
  return (data, scope) => {
    const result = cache.get(scope) ?? compute(data, scope);
    cache.set(scope, result);
    return result;
  };
}

const count = part.number.pipe(z.number().int('must be whole').positive('must be above zero')).optional();
const query = form({
  store_id: part.number.optional(),
  days: count,
  start_date: day.optional(),
  end_date: day.optional(),
  dormant_days: count,
  delayed_days: count,
});

/** Reads the query parameters. Empty ones count as absent. */
export const queryOf = ({ searchParams }: URL): InsightsQueryParams =>
  checkBody(query, { kind: 'form', value: Object.fromEntries([...searchParams].filter(([, text]) => text)) });
