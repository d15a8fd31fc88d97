import { useRouter } from 'expo-router';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { MetricGrid } from '@/design/lists/metric-grid';
import { ActivityList, SalesList } from '@/design/lists/recent-cards';
import type { OrganizationMember } from '@/records/organization';
import { MemberEmploymentPanel } from './employment-panel';

interface OverviewSectionProps {
  member: OrganizationMember;
  showActivities?: boolean;
  organizationId?: number;
  membershipId?: number;
  canManageEmployment?: boolean;
}

/** A member's sales, performance and activities. */
export function OverviewSection(props: OverviewSectionProps) {
  const { member, showActivities = true, organizationId, membershipId } = props;
  const router = useRouter();
  const { stats, recent_sales, recent_activities } = member;
  const memberFilter = { filter: 'user', user: member.user.id };
  return (
    <>
      <MetricGrid
        inPairs
        metrics={[
          { label: 'Sales today', value: stats?.sales_today ?? 0 },
          { label: 'This month', value: stats?.sales_month ?? 0 },
          { label: 'This year', value: stats?.sales_year ?? 0 },
          { label: 'Total sales', value: stats?.sales_total ?? 0 },
        ]}
      />
      {organizationId && membershipId ? (
        <MemberEmploymentPanel
          orgId={organizationId}
          membershipId={membershipId}
          canManage={props.canManageEmployment}
        />
      ) : null}
      <SalesList sales={recent_sales ?? []} onViewAll={() => router.navigate(workspaceRoutes.sales(memberFilter))} />
      {showActivities ? (
        <ActivityList
          activities={recent_activities ?? []}
          onViewAll={() => router.navigate(workspaceRoutes.activities(memberFilter))}
        />
      ) : null}
    </>
  );
}
