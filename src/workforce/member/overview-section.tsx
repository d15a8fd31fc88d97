import { useRouter } from 'expo-router';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { MetricGrid } from '@/design/metric-grid';
import { ActivityList, SalesList } from '@/design/recent-cards';
import type { ActivityEntry } from '@/records/activity';
import type { OrganizationMember } from '@/records/organization';
import type { Sale } from '@/records/sale';
import { MemberEmploymentPanel } from './employment-panel';

interface OverviewSectionProps {
  member: OrganizationMember;
  sales?: Sale[];
  activities?: ActivityEntry[];
  showActivities?: boolean;
  organizationId?: number;
  membershipId?: number;
  canManageEmployment?: boolean;
}

/** What a member has sold and done, for everybody who may open their page. */
export function OverviewSection(props: OverviewSectionProps) {
  const { member, sales, activities, showActivities = true, organizationId, membershipId } = props;
  const router = useRouter();
  const { sales_today = 0, sales_month = 0, sales_year = 0, sales_total = 0 } = member.stats ?? {};
  const ofMember = { filter: 'user', user: member.user.id };
  return (
    <>
      <MetricGrid
        inPairs
        metrics={[
          { label: 'Sales today', value: sales_today },
          { label: 'This month', value: sales_month },
          { label: 'This year', value: sales_year },
          { label: 'Total sales', value: sales_total },
        ]}
      />
      {organizationId && membershipId ? (
        <MemberEmploymentPanel
          orgId={organizationId}
          membershipId={membershipId}
          canManage={props.canManageEmployment}
        />
      ) : null}
      <SalesList sales={sales} onViewAll={() => router.navigate(workspaceRoutes.sales(ofMember))} />
      {showActivities ? (
        <ActivityList activities={activities} onViewAll={() => router.navigate(workspaceRoutes.activities(ofMember))} />
      ) : null}
    </>
  );
}
