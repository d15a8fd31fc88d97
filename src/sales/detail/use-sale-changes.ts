import { sumOf } from '@/core/formats/lists';
import { roundMoney } from '@/core/formats/money';
import type { Sale } from '@/records/sale';
import { useProcessSaleRecord, useProcessSaleReverse } from '../changes';
import { useProcessExchange } from '../exchange/use-process-exchange';
import { useSaleDetailHandlers } from '../recording/use-sale-detail-handlers';
import { dueOf, heldBack } from '../sale-entry';
import { useSaleWindow } from '../sale-window';

/** The windows in which a sale is changed: for each whether it is open, and what it has to know. */
export function useSaleChanges(sale: Sale, storeId: number) {
  const recording = useSaleWindow(sale);
  const returning = useSaleWindow(sale);
  const exchanging = useSaleWindow(sale);

  const { items, store, receipt, amount_paid, net_quantity } = recording.sale;
  const amountDue = dueOf(recording.sale);
  // Less what went back on sale before anybody fetched it, where the reply tells.
  const totalQty = net_quantity || sumOf(items, ({ quantity, returned_qty }) => quantity - returned_qty);
  const totalDelivered = sumOf(items, ({ delivered_qty, returned_qty }) => delivered_qty - returned_qty);
  const shared = { totalQty, totalDelivered, requireReceiptOnComplete: store.receipt_capture };

  const processRecord = useProcessSaleRecord(sale.id, storeId, recording);
  const processReverse = useProcessSaleReverse(sale.id, storeId, returning);
  const exchange = useProcessExchange(sale.id, storeId, exchanging);
  const { handleSaleRecordSubmit, handleProcessReverse } = useSaleDetailHandlers({
    ...shared,
    sale: recording.sale,
    amountPaid: amount_paid,
    // What will have been paid in the end: less than the total once something came back.
    totalAmount: roundMoney(amount_paid + amountDue),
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
      ...shared,
      visible: Boolean(recording.value),
      isReturnWaiting: recording.sale.records.some((record) => heldBack(record) === 'pending'),
      amountDue,
      items: items.filter(({ reserved_qty }) => reserved_qty !== 0),
      hasExistingReceipt: Boolean(receipt),
      loading: processRecord.isPending,
      onDismiss: recording.onFalse,
      onSubmit: handleSaleRecordSubmit,
    },
    reverseDialog: {
      visible: Boolean(returning.value),
      sale: returning.sale,
      loading: processReverse.isPending,
      onDismiss: returning.onFalse,
      onSubmit: handleProcessReverse,
    },
    exchangeDialog: {
      visible: Boolean(exchanging.value),
      sale: exchanging.sale,
      storeId,
      loading: exchange.isPending,
      onDismiss: exchanging.onFalse,
      onSubmit: exchange.handleProcessExchange,
    },
  };
}
