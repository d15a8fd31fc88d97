/*
 * Shows a single commission, chosen by the id in the route. The page loads the record and passes
 * it on whole to the card of details, then adds the wallet reference in a card of its own if there
 * is one. From the details, a press on the wallet transaction leads on to that entry.
 */
import { useLocalSearchParams } from 'expo-router';
import { StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { routeId } from '@/core/requests/path-segment';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { DataPage } from '@/pages/data-page';
import type { AffiliateCommission } from '@/records/affiliate';
import { levelLabel, statusLabel } from './labels';
import { useAffiliateCommission } from './queries';
import { DetailRow, formatWhen, REFER_HEADER, ReferCard, ReferSectionHeader } from './refer-kit';

/** One commission, with a link to the wallet entry that paid it. */
export function AffiliateCommissionDetailPage() {
  // Expo Router can give a parameter as text, as a list or not at all, so it goes through
  // `routeId` before it is used for the request.
  const id = routeId(useLocalSearchParams().id);
  return (
    <DataPage
      title="Commission"
      header={REFER_HEADER}
      query={useAffiliateCommission(id)}
      missing="Commission not found."
    >
      {(commission) => (
        <>
          <ReferSectionHeader title="Details" />
          <Details {...commission} />
          {commission.wallet_reference ? (
            <>
              <ReferSectionHeader title="Reference" />
              <ReferCard>
                <Text variant="bodyMedium" selectable style={styles.reference}>
                  {commission.wallet_reference}
                </Text>
              </ReferCard>
            </>
          ) : null}
        </>
      )}
    </DataPage>
  );
}

/**
 * The record is spread into the props, so each field can be read straight from `commission`. Empty
 * names become undefined, which leaves the row a single kind of missing value to deal with.
 */
function Details(commission: AffiliateCommission) {
  const { formatAmount } = useAppSettings();
  // Decides two things together: whether the row with the link exists, and whether "Paid at" is
  // the last row. With the id 57 the card ends in "#57", which can be pressed; without an id it
  // ends in "Paid at". Changing one condition without the other would leave the card with two last
  // rows or none.
  const transaction = commission.wallet_transaction_id;
  return (
    <ReferCard>
      <DetailRow label="Owner" value={commission.organization_name || undefined} />
      <DetailRow label="Plan" value={commission.plan_name || undefined} />
      <DetailRow label="Subscription basis" value={formatAmount(commission.monthly_basis || 0)} />
      <DetailRow label="Commission" value={formatAmount(commission.amount)} />
      <DetailRow label="Level" value={levelLabel(commission.level)} />
      <DetailRow label="Type" value={statusLabel(commission.event_type)} />
      <DetailRow label="Status" value={statusLabel(commission.status)} />
      <DetailRow label="Paid at" value={formatWhen(commission.paid_at)} last={!transaction} />
      {transaction ? (
        <DetailRow
          last
          label="Wallet transaction"
          value={`#${transaction}`}
          onPress={() => goTo(workspaceRoutes.walletTransaction(transaction))}
        />
      ) : null}
    </ReferCard>
  );
}

const styles = StyleSheet.create({ reference: { paddingVertical: 16 } });
