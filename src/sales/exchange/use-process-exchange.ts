import { useAlertOperations } from '@/core/alerts/alert-context';
import { reportFailure } from '@/core/alerts/report-failure';
import { usePreface } from '@/core/use-reported-write';
import type { SaleExchangeReply, SaleExchangeRequest } from '@/records/sale-requests';
import { useProcessSaleExchange } from '../changes';
import type { SaleWindow } from '../sale-window';

function toldOf(reply: SaleExchangeReply | null): string {
  const replacement = reply?.exchange?.replacement_sale_ref;
  return replacement ? `Replacement sale ${replacement} created.` : 'Exchange processed successfully.';
}

/** Sends an exchange and tells how it ended. After a failure the dialog stays as it is. */
export function useProcessExchange(saleId: number, storeId: number, dialog: SaleWindow) {
  const { showSnackbar } = useAlertOperations();
  const preface = usePreface(dialog.value ? dialog.sale.sale_ref : '');
  const { mutateAsync, isPending } = useProcessSaleExchange(saleId, storeId, dialog);
  const handleProcessExchange = async (exchange: SaleExchangeRequest) => {
    try {
      const done = await mutateAsync(exchange);
      dialog.onFalse();
      if (done)
        showSnackbar({ title: 'Exchange completed', message: preface() + toldOf(done.reply), variant: 'success' });
    } catch (error) {
      reportFailure(error, 'Could not process exchange.', 'Exchange failed', false, preface());
      return error;
    }
  };
  return { handleProcessExchange, isPending };
}
