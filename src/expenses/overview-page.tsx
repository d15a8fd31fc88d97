import { type Href, useIsFocused } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { usePermissions } from '@/core/permissions/use-permissions';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { useSiteContext } from '@/core/session/site-context';
import { AppButton, type ButtonMode } from '@/design/buttons/button';
import { SurfaceCard } from '@/design/cards/surface-card';
import { AppScrollScreen } from '@/design/page/screen';
import { EmptyState } from '@/design/states/empty-message';
import { SectionTitle } from '@/design/texts/section-title';
import { useTheme } from '@/design/theme/use-theme';
import { insightsHref } from '@/insights/sections';
import { InsteadOfPart } from '@/pages/instead-of-data';
import { Page, pullToRefresh, refreshOf } from '@/pages/page';
import { useDueRecurringReminders } from './setup-queries';

const DAYS_AHEAD = 3;

/** The first tab of the expenses: links to the other pages, and what is due soon. */
export function ExpensesOverviewPage() {
  const { colors } = useTheme();
  const { can } = usePermissions();
  const { storeId } = useSiteContext();
  const mayView = can('view_expenses');
  // A tab stays mounted: this reloads the reminders whenever it opens.
  const isFocused = useIsFocused();
  const reminders = useDueRecurringReminders(DAYS_AHEAD, isFocused && mayView);
  const refresh = refreshOf([reminders]);
  const maySeeInsights = can('view_insights', storeId) && can('view_insights_expenses', storeId);

  return (
    <Page
      title="Expenses"
      header={{ hideCart: true }}
      refresh={refresh}
      blocked={!mayView && 'You do not have permission to view expenses.'}
    >
      <AppScrollScreen refreshControl={pullToRefresh(refresh)}>
        <SurfaceCard>
          <SectionTitle title="Expense overview" subtitle="Your expense workspace at a glance." />
          <Text variant="bodyMedium">Records, categories, vendors and recurring expenses</Text>
          <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
            Detailed period totals, trends and category analysis are available in Insights when authorized.
          </Text>
        </SurfaceCard>
        <View style={styles.buttons}>
          <LinkButton label="View records" to={APP_ROUTES.orgManagerExpenseList} mode="contained" />
          <LinkButton label="Categories" to={APP_ROUTES.orgManagerExpenseCategories} />
          <LinkButton label="Vendors" to={APP_ROUTES.orgManagerExpenseVendors} />
          {maySeeInsights ? <LinkButton label="Open Expense Insights" to={insightsHref('expenses')} /> : null}
        </View>
        <DueSoonCard reminders={reminders} />
      </AppScrollScreen>
    </Page>
  );
}

type LinkButtonProps = { label: string; to: Href; mode?: ButtonMode };

function LinkButton({ label, to, mode = 'outlined' }: LinkButtonProps) {
  return (
    <AppButton mode={mode} onPress={() => goTo(to)}>
      {label}
    </AppButton>
  );
}

type DueSoonProps = { reminders: ReturnType<typeof useDueRecurringReminders> };

function DueSoonCard({ reminders }: DueSoonProps) {
  return (
    <SurfaceCard>
      <SectionTitle
        title="Recurring Reminders"
        subtitle="Upcoming recurring expenses due soon."
        onViewAll={() => goTo(APP_ROUTES.orgManagerExpenseRecurring)}
      />
      <DueSoonList reminders={reminders} />
    </SurfaceCard>
  );
}

function DueSoonList({ reminders }: DueSoonProps) {
  const { data } = reminders;
  const none = `No recurring expenses due in the next ${DAYS_AHEAD} days.`;
  if (data?.length) {
    return data.map(({ id, title, next_due_date }) => (
      <Text key={id} variant="bodyMedium">{`• ${title} due on ${next_due_date}`}</Text>
    ));
  }
  if (data) return <EmptyState message={none} />;
  return <InsteadOfPart query={reminders} missing={none} failed="What falls due soon could not be loaded." />;
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
