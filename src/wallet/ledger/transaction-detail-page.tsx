/*
 * Shows a single wallet transaction, found by the id in the route. The page loads the record and
 * spreads it into three parts, which take its fields as props: the signed amount with a title, a
 * fixed list of facts, and whatever metadata has a value. The parts only format and hold no state.
 */
import { useLocalSearchParams } from 'expo-router';
import { StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { aliasDate } from '@/core/formats/dates';
import { capitalizeStr } from '@/core/formats/text';
import { routeId } from '@/core/requests/path-segment';
import { AppSurface } from '@/design/cards/surface';
import { AppSectionHeader } from '@/design/texts/section-header';
import { ValueRow } from '@/design/texts/value-row';
import { useTheme } from '@/design/theme/use-theme';
import { DataPage } from '@/pages/data-page';
import type { WalletTransaction } from '@/records/wallet';
import { useWalletTransaction } from '../queries';
import { SignedAmount } from '../wallet-kit';
import { statusLabel, transactionSourceLabel, transactionTitle } from '../wallet-values';

/** One entry of the ledger with its details. */
export function TransactionDetailPage() {
  // The id also switches the query: a falsy id sends no request.
  const id = routeId(useLocalSearchParams().id);
  return (
    <DataPage
      title="Transaction"
      header={{ hideActions: true }}
      query={useWalletTransaction(id)}
      missing="Transaction not found"
    >
      {(transaction) => (
        <>
          <Summary {...transaction} />
          <Facts {...transaction} />
          <Metadata {...transaction} />
        </>
      )}
    </DataPage>
  );
}

function Summary(transaction: WalletTransaction) {
  const { colors } = useTheme();
  // Shared by the caption and the title, so that the amount between them stands out.
  const quiet = { color: colors.onSurfaceVariant };
  return (
    <AppSurface gap={4} style={styles.centred}>
      <Text variant="bodySmall" style={quiet}>
        Amount
      </Text>
      <SignedAmount variant="headlineMedium" {...transaction} />
      <Text variant="bodyMedium" style={[styles.title, quiet]}>
        {transactionTitle(transaction.source, transaction.description)}
      </Text>
    </AppSurface>
  );
}

/**
 * `||` and not `??`, so that an empty string also becomes a dash. An asset code of 'cash' reads
 * "CASH". The description is the one row that is left out when empty.
 */
const Facts = ({ source, status, reference, asset_code, created_at, description }: WalletTransaction) => (
  <AppSurface gap={12}>
    <ValueRow label="Source" value={transactionSourceLabel(source) || '—'} />
    <ValueRow label="Status" value={statusLabel(status) || '—'} />
    <ValueRow label="Reference" value={reference || '—'} />
    <ValueRow label="Asset" value={asset_code?.toUpperCase() || '—'} />
    <ValueRow label="Date" value={aliasDate(created_at, true)} />
    {description ? <ValueRow label="Description" value={description} /> : null}
  </AppSurface>
);

function Metadata({ metadata }: WalletTransaction) {
  // Only null, undefined and the empty string are dropped. A plain truth test would also lose 0
  // and false: { fee: 0, note: '' } keeps the fee and drops the note.
  const known = Object.entries(metadata ?? {}).filter(
    ([, value]) => value !== null && value !== undefined && value !== '',
  );
  // Avoids a heading above an empty card.
  if (!known.length) return null;
  // Objects and arrays are written as JSON, since `String` would turn an object into "[object
  // Object]". Null, whose type is also 'object', has been filtered out before.
  return (
    <AppSurface gap={12}>
      <AppSectionHeader title="Metadata" />
      {known.map(([name, value]) => (
        <ValueRow
          key={name}
          label={capitalizeStr(name)}
          value={typeof value === 'object' ? JSON.stringify(value) : String(value)}
        />
      ))}
    </AppSurface>
  );
}

const styles = StyleSheet.create({
  centred: { alignItems: 'center' },
  title: { textAlign: 'center' },
});
