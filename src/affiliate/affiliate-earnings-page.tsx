/*
 * Shows what the affiliate has earned at each level, above a list of their commissions that leads
 * to the page of each one. The sums and the list come from two separate queries. The list belongs
 * to the page, while the part with the sums looks after its own loading and failure.
 */
import { useAppSettings } from '@/core/display-settings';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { MetricGrid } from '@/design/cards/metric-grid';
import { ValueRow } from '@/design/texts/value-row';
import { InsteadOfPart } from '@/pages/instead-of-data';
import { ListPage } from '@/pages/list-page';
import type { AffiliateCommission } from '@/records/affiliate';
import { levelLabel, statusLabel } from './labels';
import { useAffiliateCommissions, useAffiliateEarnings } from './queries';
import { CommissionRow, formatWhen, REFER_HEADER, ReferSectionHeader, type StatTile } from './refer-kit';

/** The earnings of each level, and all commissions. */
export function AffiliateEarningsPage() {
  const { formatAmount } = useAppSettings();
  const earnings = useAffiliateEarnings();
  // In the line of facts, a paid commission yields `false` in place of its status, and the filter
  // drops that together with empty texts, so no stray separators remain. The kind of event stands
  // in for a missing plan name.
  return (
    <ListPage
      title="Earnings"
      header={REFER_HEADER}
      list={useAffiliateCommissions()}
      also={[earnings]}
      intro={
        <>
          <ReferSectionHeader title="By level" />
          <ByLevel earnings={earnings} />
          <ReferSectionHeader title="History" />
        </>
      }
      row={(commission) => (
        <CommissionRow
          bare
          title={commission.organization_name || 'Business'}
          subtitle={factsOf(commission)}
          amount={formatAmount(commission.amount)}
          onPress={() => goTo(workspaceRoutes.commission(commission.id))}
        />
      )}
      isDivided
      empty={{
        title: 'No commissions yet.',
        description: 'You earn one when a business that you brought subscribes.',
        action: { label: 'Share Link', onPress: () => goTo(APP_ROUTES.orgAffiliateShare) },
      }}
    />
  );
}

/** Names the status of unpaid commissions, which the sums above leave out. */
const factsOf = ({ plan_name, event_type, level, created_at, status }: AffiliateCommission) =>
  [
    plan_name || statusLabel(event_type),
    levelLabel(level),
    formatWhen(created_at),
    status !== 'paid' && statusLabel(status),
  ]
    .filter(Boolean)
    .join(' · ');

/**
 * Takes the whole query and not just its data, because the placeholder needs to know how the
 * request stands. Only this part is replaced while there is no data; the headings around it stay.
 */
function ByLevel({ earnings }: { earnings: ReturnType<typeof useAffiliateEarnings> }) {
  const { formatPrice } = useAppSettings();
  if (!earnings.data) return <InsteadOfPart query={earnings} failed="Your earnings could not be loaded." />;
  // A loaded reply may still lack `wallet`. The empty object then makes all four sums undefined,
  // and each is shown as zero below.
  const { direct, level1, level2, total } = earnings.data.wallet ?? {};
  const tiles: StatTile[] = [
    { label: 'Direct', value: formatPrice(direct || 0) },
    { label: 'Level 1', value: formatPrice(level1 || 0) },
    { label: 'Level 2', value: formatPrice(level2 || 0) },
  ];
  // The total is the one from the reply and isn't added up from the three tiles, so the two can
  // differ if the server counts something else.
  return (
    <>
      <MetricGrid metrics={tiles} />
      <ValueRow isTotal label="Total" value={formatPrice(total || 0)} />
    </>
  );
}
