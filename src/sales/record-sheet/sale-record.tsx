import { useLocalSearchParams } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { capitalizeStr } from '@/core/formats/text';
import { routeId } from '@/core/requests/path-segment';
import { useSiteContext } from '@/core/session/site-context';
import { useAge } from '@/core/use-clock';
import { AppSurface } from '@/design/cards/surface';
import { Amount } from '@/design/texts/amount';
import { useTheme } from '@/design/theme/use-theme';
import { DataPage } from '@/pages/data-page';
import { Loading } from '@/pages/instead-of-data';
import type { Sale, SalePayment } from '@/records/sale';
import { ReceiptSection } from '../detail/receipt-section';
import { useSaleDetail, useSaleDocuments } from '../queries';
import { RecordGoods } from './record-goods';
import { RecordPayment } from './record-payment';
import { RecordSlip, slipOf } from './record-slip';

/** The page of a record. Its address names the record. */
export function SaleRecord() {
  const { saleId, storeId, entryId, entryType = '', entryTitle = '' } = useLocalSearchParams<Record<string, string>>();
  const currentStore = useSiteContext().storeId ?? 0;
  return (
    <RecordEntryModal
      saleId={routeId(saleId)}
      storeId={routeId(storeId) || currentStore}
      entryId={routeId(entryId)}
      entryType={entryType}
      entryTitle={entryTitle}
    />
  );
}

interface RecordEntryModalProps {
  saleId: number;
  storeId: number;
  entryId: number;
  /** "payment", "delivery" or "return". */
  entryType: string;
  entryTitle: string;
}

/** The content of the page: a payment, delivery or return of a sale, with its document. */
function RecordEntryModal({ saleId, storeId, entryId, entryType, entryTitle }: RecordEntryModalProps) {
  const sale = useSaleDetail(saleId, storeId);
  const record = sale.data?.records.find(({ record_type, id }) => record_type === entryType && id === entryId);
  const slip = record && sale.data ? slipOf(record, sale.data) : null;
  const documents = useSaleDocuments(sale.data?.id ?? 0, { enabled: slip !== null });
  return (
    <DataPage
      title={`${capitalizeStr(entryType)} Record`}
      header={{ hideActions: true }}
      query={sale}
      also={slip ? [documents] : []}
      missing="No sale found."
      failed="No sale found."
      retry="Refresh Screen"
    >
      {(found) => {
        // The copy from a list may be older than the record.
        if (!record) return sale.isFetching ? <Loading /> : <Nothing />;
        const payment = record.record_type === 'payment' ? record : record.payment;
        return (
          <>
            <Summary title={entryTitle} record={record} payment={payment} />
            {payment ? <RecordPayment payment={payment} salePrice={found.total_price} /> : null}
            {record.record_type === 'payment' ? null : <RecordGoods record={record} />}
            {record.proof ? (
              <ReceiptSection title="Proof of payment" icon="receipt-text-outline" receipt={record.proof} />
            ) : null}
            {slip ? <RecordSlip type={slip} record={record} sale={found} documents={documents} /> : null}
          </>
        );
      }}
    </DataPage>
  );
}

const Nothing = () => <Text variant="bodyLarge">This sale has no such record.</Text>;

interface SummaryProps {
  title: string;
  record: Sale['records'][number];
  /** The record itself, or the payment that belongs to it. */
  payment: SalePayment | null;
}

function Summary({ title, record, payment }: SummaryProps) {
  const { colors } = useTheme();
  const { formatAmount } = useAppSettings();
  const age = useAge(record.created_at);
  return (
    <AppSurface gap={12}>
      <View>
        <Text variant="titleMedium" role="heading">
          {title}
        </Text>
        <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
          {age}
        </Text>
      </View>
      <View style={styles.figures}>
        <Figure
          label={record.record_type === 'return' ? 'Returned' : 'Delivered'}
          value={record.record_type === 'payment' ? 0 : record.quantity}
        />
        <View style={[styles.rule, { backgroundColor: colors.outlineVariant }]} />
        <Figure
          label={record.record_type === 'return' || payment?.type === 'sale_refund' ? 'Refunded' : 'Paid'}
          value={formatAmount(payment?.amount ?? 0)}
        />
      </View>
    </AppSurface>
  );
}

function Figure({ label, value }: { label: string; value: string | number }) {
  const { colors } = useTheme();
  return (
    <View style={styles.figure}>
      <Text variant="labelMedium" style={{ color: colors.onSurfaceVariant }}>
        {label}
      </Text>
      <Amount variant="titleMedium">{value}</Amount>
    </View>
  );
}

const styles = StyleSheet.create({
  figures: { flexDirection: 'row', gap: 8 },
  figure: { flexGrow: 1 },
  rule: { width: StyleSheet.hairlineWidth },
});
