import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { MetricGrid } from '@/design/cards/metric-grid';
import { ActivityList, SalesList } from '@/pages/recent-cards';
import type { OrganizationMember } from '@/records/organization';
import type { MemberMutationTarget } from '../member-identifiers';
import { MemberEmploymentPanel } from './employment-panel';

interface OverviewSectionProps {
  member: OrganizationMember;
  showActivities?: boolean;
  /** Without it, the performance is not shown. */
  target?: MemberMutationTarget;
  canManageEmployment?: boolean;
}

/** A member's sales, performance and activities. */
export function OverviewSection(props: OverviewSectionProps) {
  const { member, showActivities = true, target, canManageEmployment } = props;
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
      {target ? <MemberEmploymentPanel {...target} canManage={canManageEmployment} /> : null}
      <SalesList sales={recent_sales ?? []} onViewAll={() => goTo(workspaceRoutes.sales(memberFilter))} />
      {showActivities ? (
        <ActivityList
          activities={recent_activities ?? []}
          onViewAll={() => goTo(workspaceRoutes.activities(memberFilter))}
        />
      ) : null}
    </>
  );
}
