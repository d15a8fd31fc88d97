import { useLocalSearchParams, useRouter } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { usePermissions } from '@/core/permissions/use-permissions';
import { routeId } from '@/core/requests/path-segment';
import { useSiteContext } from '@/core/session/site-context';
import { useOnceTrue } from '@/core/use-once-true';
import { DataPage } from '@/pages/data-page';
import type { Sale } from '@/records/sale';
import { DocumentsSection } from '../documents/documents-section';
import { SaleExchangeDialog } from '../exchange/sale-exchange-dialog';
import { useSaleDetail, useSaleDocuments } from '../queries';
import { SaleRecordDialog } from '../recording/sale-record-dialog';
import { whyNoReturns } from '../returns/return-rules';
import { SaleReverseDialog } from '../returns/sale-reverse-dialog';
import { SaleRecordTimelineSection } from '../timeline/sale-record-timeline-section';
import { ItemsSection } from './items-section';
import { PendingReturnsSection } from './pending-returns-section';
import { ReceiptSection } from './receipt-section';
import { SummaryCard } from './summary-card';
import { useSaleDetailHandlers } from './use-sale-detail-handlers';

/** One sale with its figures, its history and its documents. */
export function SaleDetailContent() {
  const params = useLocalSearchParams();
  const currentStoreId = useSiteContext().storeId ?? 0;
  const storeId = routeId(params.storeId) || currentStoreId;
  const sale = useSaleDetail(routeId(params.saleId), storeId);
  const documents = useSaleDocuments(sale.data?.id ?? 0);
  return (
    <DataPage title="Sale Details" query={sale} also={[documents]} missing="No sale found." retry="Refresh Screen">
      {(found) => (
        <SaleDetail
          sale={found}
          storeId={storeId}
          // The copy from a list may be out of date.
          isReturnWanted={params.openReturns === '1' && !(sale.isPlaceholderData && sale.isFetching)}
        />
      )}
    </DataPage>
  );
}

interface SaleDetailProps {
  sale: Sale;
  storeId: number;
  /** The page was opened to take goods back. */
  isReturnWanted: boolean;
}

function SaleDetail({ sale, storeId, isReturnWanted }: SaleDetailProps) {
  const { store, receipt } = sale;
  const mayReverse = usePermissions().can('reverse_sales', storeId);
  const { recording, returning, exchanging } = useSaleDetailHandlers(sale, storeId);
  const hasRecorded = useOnceTrue(recording.value);
  const hasReturned = useOnceTrue(returning.value);
  const hasExchanged = useOnceTrue(exchanging.value);
  useReturnRequest(sale, mayReverse, isReturnWanted, returning.onTrue);

  return (
    <>
      <SummaryCard
        sale={sale}
        mayReturn={whyNoReturns(sale, mayReverse) === null}
        loading={recording.isSending}
        loadingReturns={returning.isSending || exchanging.isSending}
        onProcessSaleRecord={recording.onTrue}
        onProcessReverse={returning.onTrue}
        onProcessExchange={exchanging.onTrue}
      />
      <PendingReturnsSection sale={sale} storeId={storeId} />
      <SaleRecordTimelineSection sale={sale} />
      <ItemsSection sale={sale} />
      {store.receipt_capture ? <ReceiptSection receipt={receipt} /> : null}
      <DocumentsSection sale={sale} />

      {hasRecorded ? (
        <SaleRecordDialog
          visible={Boolean(recording.value)}
          sale={sale}
          onDismiss={recording.onFalse}
          onSubmit={recording.submit}
        />
      ) : null}
      {hasReturned ? (
        <SaleReverseDialog
          visible={Boolean(returning.value)}
          sale={sale}
          onDismiss={returning.onFalse}
          onSubmit={returning.submit}
        />
      ) : null}
      {hasExchanged ? (
        <SaleExchangeDialog
          visible={Boolean(exchanging.value)}
          sale={sale}
          storeId={storeId}
          onDismiss={exchanging.onFalse}
          onSubmit={exchanging.submit}
        />
      ) : null}
    </>
  );
}

/** After a scanned receipt, opens the returns wizard once, or says why there can be no return. */
function useReturnRequest(sale: Sale, mayReverse: boolean, isWanted: boolean, open: () => void) {
  const router = useRouter();
  const { showSnackbar } = useAlertOperations();
  const answer = useEffectEvent(() => {
    router.setParams({ openReturns: undefined });
    const reason = whyNoReturns(sale, mayReverse);
    if (reason) showSnackbar({ ...reason, variant: 'info' });
    else open();
  });
  useEffect(() => {
    if (isWanted) answer();
  }, [isWanted]);
}
