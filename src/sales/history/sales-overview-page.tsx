import { Text } from 'react-native-paper';
import { usePermissions } from '@/core/permissions/use-permissions';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { AppButton } from '@/design/buttons/button';
import { AppScrollScreen } from '@/design/page/screen';
import { useTheme } from '@/design/theme/use-theme';
import { insightsHref } from '@/insights/sections';
import { Page } from '@/pages/page';

/** Links to the sales and to their insights. */
export function SalesOverviewPage() {
  const { colors } = useTheme();
  const { can } = usePermissions();
  const hasInsights = can('view_insights') && can('view_insights_sales');
  return (
    <Page title="Sales">
      <AppScrollScreen>
        <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
          Browse and manage individual sales here. Period performance, revenue, refunds, products and employee sales
          analytics live in Insights.
        </Text>
        <AppButton mode="contained" size="lg" onPress={() => goTo(APP_ROUTES.orgHistorySalesList)}>
          View all sales
        </AppButton>
        {hasInsights ? (
          <AppButton mode="outlined" size="lg" onPress={() => goTo(insightsHref('sales'))}>
            Open Sales Insights
          </AppButton>
        ) : null}
      </AppScrollScreen>
    </Page>
  );
}
