import { useAlertOperations } from '@/core/alerts/alert-context';
import { reportFailure } from '@/core/alerts/report-failure';
import { isUndone } from '@/core/requests/book-once';
import type { SaleExchangeReply, SaleExchangeRequest } from '@/records/sale-requests';
import { useProcessSaleExchange } from '@/sales/changes';

/** Sends an exchange and tells how it ended. After a failure the dialog stays as it is. */
export function useProcessExchange(saleId: number, storeId: number, closeDialog: () => void) {
  const { showSnackbar } = useAlertOperations();
  const { mutateAsync, isPending } = useProcessSaleExchange(saleId, storeId);
  /** Gives false while nobody knows what came of it. */
  const handleProcessExchange = async (exchange: SaleExchangeRequest): Promise<boolean> => {
    let reply: SaleExchangeReply | null;
    try {
      reply = await mutateAsync(exchange);
    } catch (error) {
      reportFailure(error, 'Could not process exchange.', 'Exchange failed');
      return isUndone(error, false);
    }
    const replacement = reply?.exchange?.replacement_sale_ref;
    closeDialog();
    showSnackbar({
      title: 'Exchange completed',
      message: replacement ? `Replacement sale ${replacement} created.` : 'Exchange processed successfully.',
      variant: 'success',
    });
    return true;
  };
  return { handleProcessExchange, isPending };
}
