import { type AlertInput, useAlertOperations } from '@/core/alerts/alert-context';
import { reportFailure } from '@/core/alerts/report-failure';
import { roundMoney } from '@/core/formats/money';
import { usePermissions } from '@/core/permissions/use-permissions';
import type { Sale } from '@/records/sale';
import type { SaleRecordRequest, SaleReturnRequest } from '@/records/sale-requests';
import type { useProcessSaleRecord, useProcessSaleReverse } from '../changes';
import { isSaleCompleted, saleRecordSuccessCopy } from '../record-copy';
import { RECEIPT_REQUIRED, type RecordEntry } from './record-rules';

interface SaleDetailHandlersOptions {
  sale: Sale;
  amountPaid: number;
  totalAmount: number;
  /** Less what came back, as is `totalDelivered`. */
  totalQty: number;
  totalDelivered: number;
  requireReceiptOnComplete: boolean;
  processRecord: ReturnType<typeof useProcessSaleRecord>;
  processReverse: ReturnType<typeof useProcessSaleReverse>;
  closeSaleRecordDialog: () => void;
  closeSaleReverseDialog: () => void;
}

const RETURNS_PROCESSED: AlertInput = {
  title: 'Returns processed',
  message: 'Returns processed successfully.',
  variant: 'success',
};

/** Whoever may not approve returns must not pay out money for one that a manager could still reject. */
const RETURNS_HANDED_IN: AlertInput = {
  title: 'Returns recorded',
  message: 'If the sale shows the return as pending, wait for a manager’s approval before you pay out a refund.',
  variant: 'info',
  autoHideMs: 7000,
};

/** What the dialogs of a sale's page hand in is sent from here, and the user hears how it ended. */
export function useSaleDetailHandlers(options: SaleDetailHandlersOptions) {
  const { processRecord, processReverse, closeSaleRecordDialog, closeSaleReverseDialog } = options;
  const { showSnackbar, showResponseAlert } = useAlertOperations();
  const { can } = usePermissions();

  async function handleSaleRecordSubmit(entry: RecordEntry) {
    const { sale } = options;
    if (!sale.id || sale.offline) {
      const message = 'This sale must sync before you can record payments.';
      return showResponseAlert({ title: 'Sale not ready', message, variant: 'error' });
    }
    const { record, isPaid } = planRecord(entry, sale, options);
    const isCompleted = record.status === 'completed';
    if (isCompleted && options.requireReceiptOnComplete && !entry.receipt && !sale.receipt) {
      return showSnackbar({ ...RECEIPT_REQUIRED, variant: 'error' });
    }
    const done = await processRecord.mutateAsync(record).catch((error) => {
      reportFailure(error, 'Failed to process sale record.', 'Sale record error');
      throw error;
    });
    closeSaleRecordDialog();
    if (done) showSnackbar({ ...saleRecordSuccessCopy(isCompleted, isPaid), variant: 'success' });
  }

  /** A failure is told by the wizard. */
  async function handleProcessReverse(returns: SaleReturnRequest) {
    const done = await processReverse.mutateAsync(returns);
    if (done) {
      showSnackbar(can('approve_returns', options.sale.store.id) ? RETURNS_PROCESSED : RETURNS_HANDED_IN);
    }
    closeSaleReverseDialog();
  }

  return { handleSaleRecordSubmit, handleProcessReverse };
}

type Figures = Pick<SaleDetailHandlersOptions, 'amountPaid' | 'totalAmount' | 'totalQty' | 'totalDelivered'>;

/** The record with what the sale comes to afterwards. */
function planRecord(entry: RecordEntry, { title }: Sale, figures: Figures) {
  const { amount, quantity, qtyByItemId, paymentMethod, deliveryMethod, note, receipt } = entry;
  const { amountPaid, totalAmount, totalQty, totalDelivered } = figures;
  const amount_paid = roundMoney(amountPaid + amount);
  const amount_due = Math.max(0, roundMoney(totalAmount - amount_paid));
  const deliveredQtyAfter = totalDelivered + quantity;
  const isCompleted = isSaleCompleted({ amountDueAfter: amount_due, deliveredQtyAfter, totalQty });
  const record: SaleRecordRequest = {
    amount,
    qty_by_item_id: qtyByItemId,
    total_qty: quantity,
    payment_method: paymentMethod,
    delivery_method: deliveryMethod,
    note,
    receipt,
    title: title || undefined,
    status: isCompleted ? 'completed' : 'active',
    amount_paid,
    amount_due,
  };
  return { record, isPaid: amount_due === 0 };
}
