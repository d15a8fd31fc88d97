/*
 * Shows the affiliate campaign that is running: its name and description, then the rates and rules
 * of its plan. The page waits for the query and hands the loaded campaign on as props, and the
 * part about the plan appears only if the campaign has one.
 */
import { StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { EmptyState } from '@/design/states/empty-message';
import { useTheme } from '@/design/theme/use-theme';
import { DataPage } from '@/pages/data-page';
import type { AffiliateCampaign } from '@/records/affiliate';
import { useAffiliateCampaign } from './queries';
import { DetailRow, formatRate, REFER_HEADER, ReferCard, ReferSectionHeader } from './refer-kit';

/** The current commission rates and rules. */
export function AffiliateCampaignPage() {
  // An empty reply counts as an answer and not as a failure: it means that no campaign is running,
  // and a message says so.
  return (
    <DataPage title="Campaign" header={REFER_HEADER} query={useAffiliateCampaign()}>
      {(campaign) => (campaign ? <Campaign {...campaign} /> : <EmptyState message="No active campaign right now." />)}
    </DataPage>
  );
}

/**
 * `||` replaces an empty description as well as a missing one with the general sentence. Without a
 * plan, the name and description are all there is.
 */
function Campaign({ name, description, plan }: AffiliateCampaign) {
  const { colors } = useTheme();
  // The rates and the maximum depth come from the plan, but the other three rules are fixed texts.
  // If those rules change, they have to be changed here too. `last` belongs on the final row of
  // each card, so it must move when a row is added below.
  return (
    <>
      <ReferSectionHeader title={name} />
      <ReferCard>
        <Text variant="bodyMedium" style={[styles.description, { color: colors.onSurfaceVariant }]}>
          {description || 'Earn commissions when businesses you refer subscribe and upgrade.'}
        </Text>
      </ReferCard>
      {plan ? (
        <>
          <ReferSectionHeader title="Rates" />
          <ReferCard>
            <DetailRow label="1–5 months (of 1-month value)" value={formatRate(plan.short_duration_basis_rate)} />
            <DetailRow label="6+ months (of 1-month value)" value={formatRate(plan.long_duration_basis_rate)} />
            <DetailRow label="Level 1 (of direct)" value={formatRate(plan.level1_rate)} />
            <DetailRow last label="Level 2 (of level 1)" value={formatRate(plan.level2_rate)} />
          </ReferCard>
          <ReferSectionHeader title="Rules" />
          <ReferCard>
            <DetailRow label="First subscription" value="Yes" />
            <DetailRow label="Ordinary renewal" value="No" />
            <DetailRow label="Upgrade commissions" value="New high-water only" />
            <DetailRow last label="Maximum depth" value={plan.max_depth} />
          </ReferCard>
        </>
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({ description: { paddingVertical: 16 } });
