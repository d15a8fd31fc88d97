/*
 * Reads the sales of an organization for a range of dates, and its close report for one day. Each
 * request has a plain function and a hook that wraps it with a cache key and waits for the
 * organization and dates.
 */
import { useGatedQuery } from '@/core/query-hooks';
import { api } from '@/core/requests/api';
import { readPage } from '@/core/requests/paging';
import { orgKeys } from '@/organizations/queries';
import type { Sale } from '@/records/sale';
import { readSalePage } from '@/sales/read-sale';
import { spareKeys } from './query-keys';

type OrgId = number | null | undefined;

/**
 * Without an organization the path holds 0, which the hooks avoid by staying disabled.
 */
const salesOf = (orgId: OrgId) => ['organizations', orgId ?? 0, 'sales'];

/**
 * An empty date is sent as null, just like a missing one.
 */
export const salesByDateRange = (orgId: OrgId, start?: string, end?: string, page = 1, limit?: number) =>
  readPage<Sale>(salesOf(orgId), { start_date: start || null, end_date: end || null, page, limit }).then(readSalePage);

export const closeReport = (orgId: OrgId, date: string) =>
  api.get([...salesOf(orgId), 'close-report'], { params: { date } });

export const useOrgSalesByDateRange = (orgId: OrgId, start: string, end: string, limit?: number, enabled = true) =>
  useGatedQuery({
    queryKey: [...orgKeys.sales(orgId), 'date-range', start, end, limit ?? null],
    // The page is fixed at 1, so the key needs no page number.
    queryFn: () => salesByDateRange(orgId, start, end, 1, limit),
    enabled: enabled && orgId && start && end,
  });

export const useOrgCloseReport = (orgId: OrgId, date: string, enabled = true) =>
  useGatedQuery({
    queryKey: spareKeys.organization.closeReport(orgId, date),
    queryFn: () => closeReport(orgId, date),
    staleTime: 60_000,
    enabled: enabled && orgId && date,
  });
