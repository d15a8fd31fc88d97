import { useIsFocused, useLocalSearchParams, useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { useAssistantAccess } from '@/ai/access';
import { useAIRecommendations } from '@/ai/queries';
import { useReloadOnChange } from '@/core/cache/use-cache-cleanup';
import { dayOf } from '@/core/formats/calendar-day';
import { firstParam } from '@/core/requests/path-segment';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSiteContext } from '@/core/session/site-context';
import { useClock } from '@/core/use-clock';
import { AppScrollScreen } from '@/design/page/screen';
import { ChoiceChips } from '@/forms/choice-chips';
import { orgKeys } from '@/organizations/queries';
import { Page, type PageQuery, pullToRefresh, refreshOf } from '@/pages/page';
import type { InsightCapabilities, InsightScope } from '@/records/insights';
import { StoreNamed } from '@/stores/store-named';
import { organizationCodes } from '../access';
import {
  useInsightsCustomers,
  useInsightsEmployees,
  useInsightsExpenses,
  useInsightsOverview,
  useInsightsSales,
  useInsightsSuppliers,
} from '../queries';
import {
  activeInsightQueryState,
  availableInsightSections,
  hasInsightContent,
  INSIGHT_PERIOD_OPTIONS,
  INSIGHT_SECTION_LABELS,
  type InsightSection,
  parseInsightPeriodDays,
  parseInsightSection,
} from '../sections';
import { AISection } from './ai-section';
import { OverviewSection } from './overview-section';
import { SectionBody } from './section-body';
import { Notes } from './section-kit';
import {
  CustomersSection,
  EmployeesSection,
  ExpensesSection,
  FinanceSection,
  InventorySection,
  SalesSection,
  SuppliersSection,
} from './section-views';

const SCOPES: { value: InsightScope; label: string }[] = [
  { value: 'store', label: 'Store' },
  { value: 'organization', label: 'Organization' },
];
const PERIODS = INSIGHT_PERIOD_OPTIONS.map(({ label, days }) => ({ label, value: days }));

const NOTHING: InsightCapabilities = {};
const ALL_STORES =
  'Consolidated organization analytics across stores. Organization-level permissions are checked separately from store permissions.';

type Params = { section?: string; days?: string; scope?: string };

/** The scope in the address, or the store if the user may not see the organization. */
function useScope(asked: string | undefined) {
  const { user } = useLocalAuth();
  const { orgId, storeId } = useSiteContext();
  const today = useClock(dayOf);
  const codes = organizationCodes(user);
  const maySeeAll = [...codes].some((code) => code === '*' || code.startsWith('insights.organization.'));
  const scope: InsightScope = maySeeAll && asked === 'organization' ? 'organization' : 'store';
  const { mayAsk, capabilities } = useAssistantAccess(scope);
  return {
    scope,
    maySeeAll,
    mayAskAi: mayAsk && capabilities.length > 0,
    orgId: orgId ?? 0,
    storeId: scope === 'store' ? storeId : null,
    /** Changes when the cached reports are out of date. */
    signature: [today, orgId, storeId ?? 'none', scope, ...[...codes].sort()].join('|'),
  };
}

/** Loads the overview, and the report of the open section. */
function useReports(orgId: number, storeId: number | null, params: Params, mayAskAi: boolean) {
  const asked = { store_id: storeId, days: parseInsightPeriodDays(params.days) };
  // Each sale makes the reports stale, so they are loaded only while the page shows.
  const isFocused = useIsFocused();
  const { data: latest, isPlaceholderData, error, isFetching, refetch } = useInsightsOverview(orgId, asked, isFocused);
  const may = latest?.capabilities ?? NOTHING;
  const sections = availableInsightSections(may, { ai: mayAskAi });
  const section = parseInsightSection(params.section, sections);
  const isOpen = (name: InsightSection) => isFocused && section === name;
  const overview = { data: isPlaceholderData ? undefined : latest, error, isFetching, refetch };
  const reports = {
    overview,
    inventory: overview,
    finance: overview,
    sales: useInsightsSales(orgId, asked, isOpen('sales')),
    expenses: useInsightsExpenses(orgId, asked, isOpen('expenses')),
    customers: useInsightsCustomers(orgId, asked, isOpen('customers')),
    employees: useInsightsEmployees(orgId, asked, isOpen('employees')),
    suppliers: useInsightsSuppliers(orgId, asked, isOpen('suppliers')),
    ai: useAIRecommendations(orgId, { status: 'open', store_id: storeId }, isOpen('ai')),
  };
  return { days: asked.days, may, sections, section, reports };
}

/** The reports of a store or of the whole organization, in sections. */
export function InsightsWorkspacePage() {
  const router = useRouter();
  const params = useLocalSearchParams<Params>();
  const { scope, maySeeAll, mayAskAi, orgId, storeId, signature } = useScope(firstParam(params.scope));
  const { days, may, sections, section, reports } = useReports(orgId, storeId, params, mayAskAi);
  useReloadOnChange(orgKeys.insights(orgId), signature);

  const queries: Partial<Record<InsightSection, PageQuery>> = reports;
  const query = activeInsightQueryState(section, queries);
  // The overview says which sections there are, so it is reloaded with every section.
  const refresh = refreshOf([...new Set([reports.overview, queries[section] ?? reports.overview])]);
  return (
    <Page title={scope === 'organization' ? 'Organization Insights' : 'Store Insights'} refresh={refresh}>
      <AppScrollScreen refreshControl={pullToRefresh(refresh)}>
        <View style={styles.choices}>
          <ChoiceChips
            options={sections.map((value) => ({ value, label: INSIGHT_SECTION_LABELS[value] }))}
            value={section}
            onChange={(next) => router.setParams({ section: next })}
            inOneRow
          />
          <Notes lines={[scope === 'organization' && ALL_STORES]} />
          <View style={styles.filters}>
            <ChoiceChips
              options={maySeeAll ? SCOPES : SCOPES.slice(0, 1)}
              value={scope}
              onChange={(next) => router.setParams({ scope: next })}
            />
            <ChoiceChips options={PERIODS} value={days} onChange={(next) => router.setParams({ days: String(next) })} />
          </View>
          <StoreNamed storeId={storeId ?? 0} />
        </View>
        <SectionBody section={section} scope={scope} query={query}>
          {hasInsightContent(section, query.data) ? <Section {...{ section, reports, may, scope, mayAskAi }} /> : null}
        </SectionBody>
      </AppScrollScreen>
    </Page>
  );
}

type SectionProps = {
  section: InsightSection;
  reports: ReturnType<typeof useReports>['reports'];
  may: InsightCapabilities;
  scope: InsightScope;
  mayAskAi: boolean;
};

function Section({ section, reports, may, scope, mayAskAi }: SectionProps) {
  const { overview, sales, expenses, customers, employees, suppliers, ai } = reports;
  const { inventory_health: inventory, finance_health: finance } = overview.data ?? {};
  switch (section) {
    case 'sales':
      return sales.data && <SalesSection report={sales.data} may={may} />;
    case 'inventory':
      return inventory && <InventorySection report={inventory} may={may} />;
    case 'expenses':
      return expenses.data && <ExpensesSection report={expenses.data} />;
    case 'finance':
      return finance && <FinanceSection report={finance} may={may} />;
    case 'customers':
      return customers.data && <CustomersSection report={customers.data} may={may} />;
    case 'employees':
      return employees.data && <EmployeesSection report={employees.data} may={may} />;
    case 'suppliers':
      return suppliers.data && <SuppliersSection report={suppliers.data} may={may} />;
    case 'ai':
      return ai.data && <AISection recommendations={ai.data} scope={scope} />;
    default:
      return overview.data && <OverviewSection report={overview.data} may={may} scope={scope} mayAskAi={mayAskAi} />;
  }
}

const styles = StyleSheet.create({
  choices: { gap: 8 },
  filters: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 16, rowGap: 8 },
});
