import type { QueryKey } from '@tanstack/react-query';
import { useGatedQuery } from '@/core/query-hooks';
import { FIGURES_STALE_TIME, orgKeys } from '@/organizations/queries';
import type { InsightsQueryParams } from '@/records/insights';
import { type InsightsReport, insightsApi, REPORT_FIELDS } from './api';

type ReportOptions = [orgId: number, asked: InsightsQueryParams, enabled?: boolean];

const useReport = <Report>(
  report: InsightsReport,
  read: (orgId: number, asked: InsightsQueryParams) => Promise<Report>,
  [orgId, asked, enabled = true]: ReportOptions,
  keepWithin?: QueryKey,
) =>
  useGatedQuery({
    queryKey: [...orgKeys.insights(orgId), report, ...REPORT_FIELDS[report].map((field) => asked[field] ?? null)],
    queryFn: () => read(orgId, asked),
    keepWithin,
    staleTime: FIGURES_STALE_TIME,
    enabled: orgId && enabled,
  });

/**
 * While another period loads, the last overview stays as a placeholder, since it says which sections the user may see.
 */
export const useInsightsOverview = (orgId: number, asked: InsightsQueryParams, enabled?: boolean) =>
  useReport(
    'overview',
    insightsApi.overview,
    [orgId, asked, enabled],
    [...orgKeys.insights(orgId), 'overview', asked.store_id ?? null],
  );
export const useInsightsSales = (...options: ReportOptions) => useReport('sales', insightsApi.sales, options);
export const useInsightsExpenses = (...options: ReportOptions) => useReport('expenses', insightsApi.expenses, options);
export const useInsightsCustomers = (...options: ReportOptions) =>
  useReport('customers', insightsApi.customers, options);
export const useInsightsEmployees = (...options: ReportOptions) =>
  useReport('employees', insightsApi.employees, options);
export const useInsightsSuppliers = (...options: ReportOptions) =>
  useReport('suppliers', insightsApi.suppliers, options);
