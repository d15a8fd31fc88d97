/*
 * Shows how referrals turn into paying businesses, and how those grow afterwards. One query
 * supplies both cards, and the rows print its counts as they come, with rates and money formatted
 * on the way.
 */
import { useAppSettings } from '@/core/display-settings';
import { DataPage } from '@/pages/data-page';
import { useAffiliateInsights } from './queries';
import { DetailRow, formatRate, REFER_HEADER, ReferCard, ReferSectionHeader } from './refer-kit';

export function AffiliateInsightsPage() {
  const { formatPrice } = useAppSettings();
  // The first two counts can each come under either of two names. The second is used only if the
  // first is null or missing: null and 12 shows 12, but 0 and 12 shows 0. Affiliate referrals have
  // no second name and fall back to zero, as does the expected commission.
  return (
    <DataPage
      title="Referral Insights"
      header={REFER_HEADER}
      query={useAffiliateInsights()}
      failed="Unable to load insights."
    >
      {(insights) => (
        <>
          <ReferSectionHeader title="Funnel" />
          <ReferCard>
            <DetailRow label="Network referrals" value={insights.network_referrals ?? insights.registered} />
            <DetailRow
              label="Business referrals"
              value={insights.business_referrals ?? insights.organizations_created}
            />
            <DetailRow label="Affiliate referrals" value={insights.affiliate_referrals ?? 0} />
            <DetailRow label="Linked" value={insights.linked} />
            <DetailRow label="Subscribed" value={insights.subscribed} />
            <DetailRow label="Qualified" value={insights.qualified} />
            <DetailRow last label="Conversion" value={formatRate(insights.conversion_rate)} />
          </ReferCard>
          <ReferSectionHeader title="Growth" />
          <ReferCard>
            <DetailRow label="Upgrades" value={insights.upgrade_count} />
            <DetailRow label="Upgrade rate" value={formatRate(insights.upgrade_rate)} />
            <DetailRow last label="Expected pending" value={formatPrice(insights.expected_pending_commission || 0)} />
          </ReferCard>
        </>
      )}
    </DataPage>
  );
}
