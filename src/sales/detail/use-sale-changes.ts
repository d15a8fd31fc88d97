import { sumOf } from '@/core/formats/lists';
import { roundMoney } from '@/core/formats/money';
import { useBoolean } from '@/design/use-boolean';
import type { Sale } from '@/records/sale';
import { useProcessSaleRecord, useProcessSaleReverse } from '../changes';
import { useProcessExchange } from '../exchange/use-process-exchange';
import { useSaleDetailHandlers } from '../recording/use-sale-detail-handlers';

/** The windows in which a sale is changed: for each whether it is open, and what it has to know. */
export function useSaleChanges(sale: Sale, storeId: number) {
  const { items, store, receipt, amount_paid } = sale;
  const recording = useBoolean();
  const returning = useBoolean();
  const exchanging = useBoolean();

  const amountDue = sale.payment_status === 'paid' || sale.payment_status === 'free' ? 0 : sale.amount_due;
  const totalQty = sumOf(items, ({ quantity, returned_qty }) => quantity - returned_qty);
  const totalDelivered = sumOf(items, ({ delivered_qty, returned_qty }) => delivered_qty - returned_qty);
  const shared = { totalQty, totalDelivered, requireReceiptOnComplete: store.receipt_capture };

  const processRecord = useProcessSaleRecord(sale.id, storeId);
  const processReverse = useProcessSaleReverse(sale.id, storeId);
  const exchange = useProcessExchange(sale.id, storeId, exchanging.onFalse);
  const { handleSaleRecordSubmit, handleProcessReverse } = useSaleDetailHandlers({
    ...shared,
    sale,
    amountPaid: amount_paid,
    // What will have been paid in the end: less than the total once something came back.
    totalAmount: roundMoney(amount_paid + amountDue),
    processRecord,
    processReverse,
    closeSaleRecordDialog: recording.onFalse,
    closeSaleReverseDialog: returning.onFalse,
  });

  return {
    amountDue,
    recording,
    returning,
    exchanging,
    recordDialog: {
      ...shared,
      visible: Boolean(recording.value),
      amountDue,
      items: items.filter(({ reserved_qty }) => reserved_qty !== 0),
      hasExistingReceipt: Boolean(receipt),
      loading: processRecord.isPending,
      onDismiss: recording.onFalse,
      onSubmit: handleSaleRecordSubmit,
    },
    reverseDialog: {
      visible: Boolean(returning.value),
      sale,
      loading: processReverse.isPending,
      onDismiss: returning.onFalse,
      onSubmit: handleProcessReverse,
    },
    exchangeDialog: {
      visible: Boolean(exchanging.value),
      sale,
      storeId,
      loading: exchange.isPending,
      onDismiss: exchanging.onFalse,
      onSubmit: exchange.handleProcessExchange,
    },
  };
}
