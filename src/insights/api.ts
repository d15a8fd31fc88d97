import { api } from '@/core/requests/api';
import type {
  InsightsCustomers,
  InsightsEmployees,
  InsightsExpenses,
  InsightsOverview,
  InsightsQueryParams,
  InsightsSales,
  InsightsSuppliers,
} from '@/records/insights';

type Field = keyof InsightsQueryParams;

const PERIOD: Field[] = ['store_id', 'days', 'start_date', 'end_date'];

/** The reports and their query parameters, in the order in which they are sent. */
export const REPORT_FIELDS = {
  overview: PERIOD,
  sales: PERIOD,
  expenses: PERIOD,
  customers: [...PERIOD, 'dormant_days'],
  employees: PERIOD,
  suppliers: [...PERIOD, 'delayed_days'],
} satisfies Record<string, Field[]>;

export type InsightsReport = keyof typeof REPORT_FIELDS;

/** Turns null into undefined: pages leave out undefined figures. */
const withoutNulls = <Reply>(reply: Reply): Reply =>
  reply && JSON.parse(JSON.stringify(reply), (_, value) => value ?? undefined);

const read =
  <Report>(report: InsightsReport) =>
  async (orgId: number, asked: InsightsQueryParams = {}) => {
    const params = Object.fromEntries(
      REPORT_FIELDS[report].map((field) => [field, asked[field] === '' ? null : asked[field]]),
    );
    return withoutNulls(await api.get<Report>(['organizations', orgId, 'insights', report], { params }));
  };

export const insightsApi = {
  overview: read<InsightsOverview | null>('overview'),
  sales: read<InsightsSales>('sales'),
  expenses: read<InsightsExpenses>('expenses'),
  customers: read<InsightsCustomers>('customers'),
  employees: read<InsightsEmployees>('employees'),
  suppliers: read<InsightsSuppliers>('suppliers'),
};
