import { useLocalSearchParams, useRouter } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { ActivityIndicator, Text } from 'react-native-paper';
import { useAIRecommendations } from '@/ai/queries';
import { useForgetting } from '@/core/cache/use-forgetting';
import { dayOf } from '@/core/formats/calendar-day';
import { usePermissions } from '@/core/permissions/use-permissions';
import { useLocalAuth } from '@/core/session/auth-context';
import { useClock } from '@/core/use-clock';
import { useWhyNoData } from '@/core/why-no-data';
import { useSiteContext } from '@/core/workspace/site-context';
import { Banner } from '@/design/banner';
import { AppScrollScreen } from '@/design/screen';
import { ForbiddenState, OfflineState } from '@/design/state-view';
import { ChoiceChips } from '@/forms/choice-chips';
import { orgKeys } from '@/organizations/queries';
import { Page, type PageQuery, pullToRefresh, refreshOf } from '@/pages/page';
import type { InsightCapabilities, InsightScope } from '@/records/insights';
import { holdsCode, organizationCodes } from '../access';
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
  firstOf,
  hasInsightContent,
  INSIGHT_PERIOD_OPTIONS,
  INSIGHT_SECTION_LABELS,
  type InsightSection,
  parseInsightPeriodDays,
  parseInsightSection,
} from '../sections';
import { AISection } from './ai-section';
import { OverviewSection } from './overview-section';
import { Note, WorkspaceMessage } from './section-kit';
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

type Params = { section?: string; days?: string; scope?: string };

/** Whose figures the address asks for, as far as this user may see them. */
function useScope(asked: string | undefined) {
  const { user } = useLocalAuth();
  const { can } = usePermissions();
  const { orgId, storeId } = useSiteContext();
  const mayView = can('view_insights', storeId);
  const today = useClock(dayOf);
  const codes = organizationCodes(user);
  const maySeeAll = [...codes].some((code) => code === '*' || code.startsWith('insights.organization.'));
  const scope: InsightScope = maySeeAll && asked === 'organization' ? 'organization' : 'store';
  const mayAskAi =
    scope === 'organization'
      ? holdsCode(codes, 'ai.chat') && holdsCode(codes, 'insights.view')
      : can('use_ai_chat', storeId) && mayView;
  return {
    scope,
    mayView,
    maySeeAll,
    mayAskAi,
    /** Without a right to any of it, nothing is asked for. */
    orgId: mayView ? (orgId ?? 0) : 0,
    storeId: scope === 'store' ? storeId : null,
    /** All that the reports depend on beside what they are asked for. */
    signature: [today, orgId, storeId ?? 'none', scope, ...[...codes].sort()].join('|'),
  };
}

/** What feeds the sections: the overview, and the report of the one that is open. */
function useReports(orgId: number, storeId: number | null, params: Params, mayAskAi: boolean) {
  const asked = { store_id: storeId, days: parseInsightPeriodDays(params.days) };
  const { data: latest, isPlaceholderData, error, isFetching, refetch } = useInsightsOverview(orgId, asked);
  const may = latest?.capabilities ?? NOTHING;
  const sections = availableInsightSections(may, { ai: mayAskAi });
  const section = parseInsightSection(params.section, sections);
  const overview = { data: isPlaceholderData ? undefined : latest, error, isFetching, refetch };
  const reports = {
    overview,
    inventory: overview,
    finance: overview,
    sales: useInsightsSales(orgId, asked, section === 'sales'),
    expenses: useInsightsExpenses(orgId, asked, section === 'expenses'),
    customers: useInsightsCustomers(orgId, asked, section === 'customers'),
    employees: useInsightsEmployees(orgId, asked, section === 'employees'),
    suppliers: useInsightsSuppliers(orgId, asked, section === 'suppliers'),
    ai: useAIRecommendations(orgId, { status: 'open', store_id: storeId }, section === 'ai'),
  };
  return { days: asked.days, may, sections, section, reports };
}

/** How a store does, or the whole business, over the last days, one side of it at a time. */
export function InsightsWorkspacePage() {
  const router = useRouter();
  const params = useLocalSearchParams<Params>();
  const { scope, mayView, maySeeAll, mayAskAi, orgId, storeId, signature } = useScope(firstOf(params.scope));
  const { days, may, sections, section, reports } = useReports(orgId, storeId, params, mayAskAi);
  useForgetting(orgKeys.insights(orgId), signature);

  const queries: Partial<Record<InsightSection, PageQuery>> = reports;
  const query = activeInsightQueryState(section, queries);
  const refresh = refreshOf([...new Set([reports.overview, queries[section] ?? reports.overview])]);
  return (
    <Page
      title={scope === 'organization' ? 'Organization Insights' : 'Store Insights'}
      refresh={refresh}
      blocked={!mayView && 'You do not have permission to view insights.'}
    >
      <AppScrollScreen refreshControl={pullToRefresh(refresh)}>
        <ChoiceChips
          options={sections.map((value) => ({ value, label: INSIGHT_SECTION_LABELS[value] }))}
          value={section}
          onChange={(next) => router.setParams({ section: next })}
          inOneRow
        />
        {scope === 'organization' ? (
          <Note text="Consolidated organization analytics across stores. Organization-level permissions are checked separately from store permissions." />
        ) : null}
        <View style={styles.filters}>
          <ChoiceChips
            options={maySeeAll ? SCOPES : SCOPES.slice(0, 1)}
            value={scope}
            onChange={(next) => router.setParams({ scope: next })}
          />
          <ChoiceChips options={PERIODS} value={days} onChange={(next) => router.setParams({ days: String(next) })} />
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

const FAILURE = { title: 'Unable to load insights', detail: 'Something went wrong while loading this section.' };
const RETRY = 'Try again';

type SectionBodyProps = {
  section: InsightSection;
  scope: InsightScope;
  query: Partial<PageQuery>;
  children: ReactNode;
};

/** The figures, or why there are none. Old ones stay in sight beneath the news that they could not be renewed. */
function SectionBody({ section, scope, query, children }: SectionBodyProps) {
  const { data, error = null, isFetching = false, refetch } = query;
  const why = useWhyNoData({ error, isFetching });
  const retry = () => void refetch?.();
  if (children) {
    const actions = [{ label: RETRY, onPress: retry }];
    return (
      <>
        {error && !isFetching ? (
          <Banner variant="warning" title={FAILURE.title} message={FAILURE.detail} actions={actions} />
        ) : null}
        {children}
      </>
    );
  }
  if (data === undefined) {
    if (why === 'loading') return <LoadingSection name={INSIGHT_SECTION_LABELS[section].toLowerCase()} />;
    if (why === 'offline') return <OfflineState />;
    if (why === 'forbidden') return <ForbiddenState />;
  }
  if (error) return <WorkspaceMessage {...FAILURE} actionLabel={RETRY} onAction={retry} />;
  return (
    <WorkspaceMessage
      title="No insights yet"
      detail={`There is not enough data in this ${scope} and period to show this section yet.`}
    />
  );
}

const LoadingSection = ({ name }: { name: string }) => (
  <View style={styles.loading}>
    <ActivityIndicator size="large" />
    <Text variant="bodyMedium">{`Loading ${name} insights…`}</Text>
  </View>
);

const styles = StyleSheet.create({
  filters: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 16, rowGap: 12 },
  loading: { alignItems: 'center', gap: 12, padding: 48 },
});
