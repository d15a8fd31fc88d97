import { Text } from 'react-native-paper';
import { counted } from '@/core/formats/text';
import { usePermissions } from '@/core/permissions/use-permissions';
import { APP_ROUTES, type AppPage, routeHref } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { AppButton } from '@/design/buttons/button';
import { MetricGrid } from '@/design/cards/metric-grid';
import { AppSurface } from '@/design/cards/surface';
import type { GlyphName } from '@/design/pictures/glyph';
import { SectionTitle } from '@/design/texts/section-title';
import { useTheme } from '@/design/theme/use-theme';
import { InsteadOfData, Loading } from '@/pages/instead-of-data';
import { type PageQuery, presentData } from '@/pages/page';
import { ActivityList, SalesList } from '@/pages/recent-cards';
import { TabContent } from '@/pages/tabbed-page';
import type { Organization } from '@/records/organization';
import { useOrgActivities, useOrganizationApprovals, useOrgSales } from '../queries';

interface OverviewSectionProps {
  /** False while the page opens. The lower blocks render afterwards. */
  isOpened: boolean;
  orgId: number;
  profile: PageQuery<Organization>;
  /** Undefined while the members load. */
  totalMembers: number | undefined;
  showActivities: boolean;
  canViewMembers: boolean;
  canViewStores: boolean;
}

const SHOWN = 5;

/** The organization's figures, latest sales and activities, as far as the user may see them. */
export function OverviewSection(props: OverviewSectionProps) {
  const { isOpened, orgId, profile, totalMembers, showActivities, canViewMembers, canViewStores } = props;
  const { can, isOrgLead } = usePermissions();
  const canViewSales = can('view_sales');
  const sales = useOrgSales(orgId, SHOWN, canViewSales);
  const activities = useOrgActivities(orgId, SHOWN, showActivities);
  const approvals = useOrganizationApprovals(orgId, can('approve_returns') || can('approve_expenses'));
  const pending = approvals.data?.counts.total ?? 0;
  const org = presentData(profile);
  if (!org) {
    return (
      <TabContent>
        <InsteadOfData query={profile} />
      </TabContent>
    );
  }
  const { total_products, sales_today, sales_week, sales_month } = org.stats ?? {};
  const orgFilter = { filter: 'org', org: orgId };

  return (
    <TabContent>
      <MetricGrid
        metrics={[
          canViewMembers && { label: 'Members', value: totalMembers },
          canViewStores && { label: 'Stores', value: org.stores?.length ?? 0 },
          can('view_products') && { label: 'Products', value: total_products ?? 0 },
          canViewSales && { label: 'Sales today', value: sales_today ?? 0 },
          canViewSales && { label: 'This week', value: sales_week ?? 0 },
          canViewSales && { label: 'This month', value: sales_month ?? 0 },
        ]}
      />
      {/* Waits for the approvals, because their card would push the lists down under the user's finger. */}
      {approvals.isLoading ? (
        <Loading />
      ) : (
        <>
          {pending > 0 ? (
            <PageCard
              title="Pending Approvals"
              text={`${counted(pending, 'item')} waiting across your stores.`}
              action="Open Approvals"
              icon="clipboard-check"
              page={APP_ROUTES.orgManagerOrganizationApprovals}
            />
          ) : null}
          {canViewSales ? (
            <SalesList
              sales={sales.data}
              currency={org.currency || 'USD'}
              isBusy={sales.isLoading}
              isError={sales.isError}
              refetch={() => void sales.refetch()}
              onViewAll={() => goTo(workspaceRoutes.sales(orgFilter))}
            />
          ) : null}
          {isOpened && showActivities ? (
            <ActivityList
              activities={activities.data}
              isBusy={activities.isLoading}
              isError={activities.isError}
              refetch={() => void activities.refetch()}
              onViewAll={() => goTo(workspaceRoutes.activities(orgFilter))}
            />
          ) : null}
          {isOpened && can('manage_tasks') ? (
            <PageCard
              title="Team tasks"
              text="Assign, review, and cancel member tasks. Announcements stay deferred."
              action="Open team tasks"
              icon="clipboard-text"
              page={APP_ROUTES.orgManagerOrganizationTeamWork}
            />
          ) : null}
          {isOpened && isOrgLead ? (
            <PageCard
              title="Leave Requests"
              text="Review members who requested to leave the organization."
              action="Open resignations"
              icon="account-arrow-right"
              page={APP_ROUTES.orgManagerOrganizationResignations}
            />
          ) : null}
        </>
      )}
    </TabContent>
  );
}

type PageCardProps = {
  title: string;
  text: string;
  action: string;
  icon: GlyphName;
  page: AppPage;
};

/** A card that leads to another page. */
function PageCard({ title, text, action, icon, page }: PageCardProps) {
  const { colors } = useTheme();
  return (
    <AppSurface gap={12}>
      <SectionTitle title={title} icon={icon} />
      <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
        {text}
      </Text>
      <AppButton size="sm" mode="tonal" onPress={() => goTo(routeHref(page))}>
        {action}
      </AppButton>
    </AppSurface>
  );
}
