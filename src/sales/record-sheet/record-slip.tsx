import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { capitalizeStr } from '@/core/formats/text';
import { useReportedWrite } from '@/core/use-reported-write';
import { useWhyNoData } from '@/core/why-no-data';
import { AppButton } from '@/design/buttons/button';
import { Spinner } from '@/design/states/spinner';
import { useTheme } from '@/design/theme/use-theme';
import type { PageQuery } from '@/pages/page';
import type { SaleDocumentType } from '@/records/receipt-template';
import type { Sale, SaleRecord } from '@/records/sale';
import type { SaleDocument } from '@/records/sale-document';
import { useCreateSaleDocument } from '../changes';
import { DocumentRow } from '../documents/document-row';
import { isUnapproved } from '../sale-facts';
import { RecordCard } from './record-card';

/** The type of document for a record. Refunds, and returns that weren't approved, have none. */
export function slipOf(record: SaleRecord, sale: Sale): SaleDocumentType | null {
  if (record.record_type === 'payment') return record.type === 'sale_refund' ? null : 'payment_slip';
  if (record.record_type === 'return') return isUnapproved(record) ? null : 'return_slip';
  return record.payment || sale.payment_status === 'free' ? 'receipt' : 'delivery_slip';
}

interface RecordSlipProps {
  type: SaleDocumentType;
  record: SaleRecord;
  sale: Sale;
  documents: PageQuery<SaleDocument[]>;
}

/** The document of a record, or a button that issues it. */
export function RecordSlip({ type, record, sale, documents }: RecordSlipProps) {
  const { colors } = useTheme();
  const label = capitalizeStr(type);
  const document = documents.data?.find(
    (issued) => issued.document_type === type && issued[`${record.record_type}_ids`].includes(record.id),
  );
  return (
    <RecordCard title={`${label} Document`} icon="receipt-text-outline">
      {document ? (
        <View style={[styles.document, { borderColor: colors.outlineVariant }]}>
          <DocumentRow document={document} sale={sale} />
        </View>
      ) : documents.data ? (
        <NoSlip label={label} type={type} record={record} sale={sale} />
      ) : (
        <Unknown documents={documents} />
      )}
    </RecordCard>
  );
}

type NoSlipProps = { label: string; type: SaleDocumentType; record: SaleRecord; sale: Sale };

function NoSlip({ label, type, record, sale }: NoSlipProps) {
  const issuing = useCreateSaleDocument(sale);
  const [issue, isIssuing] = useReportedWrite(
    () => issuing.mutateAsync({ document_type: type, record_id: record.id, record_type: record.record_type }),
    {
      done: { message: `${label} document generated successfully.` },
      failed: { message: `Failed to generate ${label} document.` },
    },
  );
  return (
    <>
      <Text variant="bodyMedium">{`No ${label} document available for this record.`}</Text>
      <AppButton size="sm" mode="tonal" loading={isIssuing} disabled={isIssuing} onPress={() => void issue()}>
        {`Generate ${label} Document`}
      </AppButton>
    </>
  );
}

/** The documents haven't loaded, so nothing can be issued yet. */
function Unknown({ documents }: Pick<RecordSlipProps, 'documents'>) {
  if (useWhyNoData(documents) === 'loading') return <Spinner accessibilityLabel="Loading" />;
  return (
    <>
      <Text variant="bodyMedium">The documents of this sale could not be loaded.</Text>
      <AppButton size="sm" mode="tonal" onPress={() => void documents.refetch()}>
        Try again
      </AppButton>
    </>
  );
}

const styles = StyleSheet.create({ document: { borderWidth: 1, borderRadius: 12, padding: 12 } });
