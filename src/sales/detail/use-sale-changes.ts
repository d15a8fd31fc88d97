import type { Sale } from '@/records/sale';
import { useProcessSaleRecord, useProcessSaleReverse } from '../changes';
import { useProcessExchange } from '../exchange/use-process-exchange';
import { standingOf } from '../recording/record-rules';
import { useSaleDetailHandlers } from '../recording/use-sale-detail-handlers';
import { heldBack } from '../sale-entry';
import { useSaleWindow } from '../sale-window';

/** The windows in which a sale is changed: for each whether it is open, and what it has to know. */
export function useSaleChanges(sale: Sale, storeId: number) {
  const recording = useSaleWindow(sale);
  const returning = useSaleWindow(sale);
  const exchanging = useSaleWindow(sale);

  const { items, store, receipt } = recording.sale;
  const processRecord = useProcessSaleRecord(sale.id, storeId, recording);
  const processReverse = useProcessSaleReverse(sale.id, storeId, returning);
  const exchange = useProcessExchange(sale.id, storeId, exchanging);
  const { handleSaleRecordSubmit, handleProcessReverse } = useSaleDetailHandlers({
    sale: recording.sale,
    isRecording: Boolean(recording.value),
    isReturning: Boolean(returning.value),
    processRecord,
    processReverse,
    closeSaleRecordDialog: recording.onFalse,
    closeSaleReverseDialog: returning.onFalse,
  });

  return {
    recording,
    returning,
    exchanging,
    recordDialog: {
      ...standingOf(recording.sale),
      storeId,
      requireReceiptOnComplete: store.receipt_capture,
      visible: Boolean(recording.value),
      isReturnWaiting: recording.sale.records.some((record) => heldBack(record) === 'pending'),
      items: items.filter(({ reserved_qty }) => reserved_qty !== 0),
      hasExistingReceipt: Boolean(receipt),
      loading: processRecord.isPending,
      ifLeft: recording.ifLeft,
      onDismiss: recording.onFalse,
      onSubmit: handleSaleRecordSubmit,
    },
    reverseDialog: {
      visible: Boolean(returning.value),
      sale: returning.sale,
      storeId,
      loading: processReverse.isPending,
      ifLeft: returning.ifLeft,
      onDismiss: returning.onFalse,
      onSubmit: handleProcessReverse,
    },
    exchangeDialog: {
      visible: Boolean(exchanging.value),
      sale: exchanging.sale,
      storeId,
      loading: exchange.isPending,
      ifLeft: exchanging.ifLeft,
      onDismiss: exchanging.onFalse,
      onSubmit: exchange.handleProcessExchange,
    },
  };
}
