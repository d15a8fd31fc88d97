import { useQueryClient } from '@tanstack/react-query';
import { type AlertInput, useAlertOperations } from '@/core/alerts/alert-context';
import { reportFailure } from '@/core/alerts/report-failure';
import { queryKeys } from '@/core/cache/query-keys';
import { usePermissions } from '@/core/permissions/use-permissions';
import { usePreface } from '@/core/use-reported-write';
import type { Sale } from '@/records/sale';
import type { SaleReturnRequest } from '@/records/sale-requests';
import type { useProcessSaleRecord, useProcessSaleReverse } from '../changes';
import { saleRecordSuccessCopy } from '../record-copy';
import { isAskedSince } from '../sale-entry';
import { afterRecord, type RecordEntry } from './record-rules';

interface SaleDetailHandlersOptions {
  sale: Sale;
  isRecording: boolean;
  isReturning: boolean;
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

/** Nobody must pay out money for a return that a manager could still reject. */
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
  // Whoever has closed the window has something else before them, too.
  const prefaceOfRecord = usePreface(options.isRecording ? options.sale.sale_ref : '');
  const prefaceOfReturn = usePreface(options.isReturning ? options.sale.sale_ref : '');
  const cache = useQueryClient();

  async function handleSaleRecordSubmit(entry: RecordEntry) {
    const { sale } = options;
    if (!sale.id || sale.offline) {
      const message = 'This sale must sync before you can record payments.';
      return showResponseAlert({ title: 'Sale not ready', message, variant: 'error' });
    }
    const done = await processRecord.mutateAsync(entry).catch((error) => {
      reportFailure(error, 'Failed to process sale record.', 'Sale record error', false, prefaceOfRecord());
      throw error;
    });
    closeSaleRecordDialog();
    if (!done) return;
    // What others have recorded while this was on its way counts too, where that is known.
    const { isCompleted, amount_due } = done.now
      ? afterRecord({ amount: 0, quantity: 0 }, done.now)
      : afterRecord(entry, done.before);
    const copy = saleRecordSuccessCopy(isCompleted, amount_due === 0, entry.amount > 0);
    showSnackbar({ ...copy, message: prefaceOfRecord() + copy.message, variant: 'success' });
  }

  /** A failure is told by the wizard. */
  async function handleProcessReverse(returns: SaleReturnRequest) {
    const done = await processReverse.mutateAsync(returns);
    if (done) {
      const { before, now } = done;
      const isAsked = now && isAskedSince(before, now);
      const copy = now && !isAsked ? RETURNS_PROCESSED : RETURNS_HANDED_IN;
      showSnackbar({ ...copy, message: prefaceOfReturn() + copy.message });
      // Whoever may approve returns has none that wait: the phone knows rights that are gone.
      if (isAsked && can('approve_returns', now.store.id))
        void cache.invalidateQueries({ queryKey: queryKeys.auth.index });
    }
    closeSaleReverseDialog();
  }

  return { handleSaleRecordSubmit, handleProcessReverse };
}
