import { useConnection } from '@/core/alerts/alert-context';
import { staleAfterSale } from '@/core/cache/stale-keys';
import { useWrite } from '@/core/query-hooks';
import type { SaleDocumentRequest, SalePayload } from '@/records/sale-requests';
import { salesApi } from './api';
import { createSale } from './create-sale';

export const SALE_ONLINE_ONLY_MESSAGE =
  'Sale was not created. Connect to the internet and try again. Your cart is unchanged.';

/** A sale is never kept for later: without a connection it fails before anything is sent. */
export function useSaleSave(storeId: number, clearAway?: () => Promise<void>) {
  const { isOnline } = useConnection();
  return useWrite({
    send: async (sale: SalePayload) => {
      if (!isOnline) throw new Error(SALE_ONLINE_ONLY_MESSAGE);
      return createSale(storeId, sale, clearAway);
    },
    stale: staleAfterSale(storeId),
  });
}

/** A change of one sale, wherever its page found the store. */
function useSaleChange<Input, Result>(
  saleId: number,
  storeId: number,
  send: (storeId: number, saleId: number, input: Input) => Promise<Result>,
) {
  return useWrite({
    send: (input: Input) => send(storeId, saleId, input),
    stale: staleAfterSale(storeId, saleId),
  });
}

export const useProcessSaleRecord = (saleId: number, storeId: number) =>
  useSaleChange(saleId, storeId, salesApi.processRecord);
export const useProcessSaleReverse = (saleId: number, storeId: number) =>
  useSaleChange(saleId, storeId, salesApi.processReverse);
export const useProcessSaleExchange = (saleId: number, storeId: number) =>
  useSaleChange(saleId, storeId, salesApi.processExchange);
export const useApproveSaleReturn = (saleId: number, storeId: number) =>
  useSaleChange(saleId, storeId, salesApi.approveReturn);
export const useRejectSaleReturn = (saleId: number, storeId: number) =>
  useSaleChange(saleId, storeId, salesApi.rejectReturn);

type ReturnOfSale = { storeId: number; saleId: number; returnId: number };

/** For the returns of any sale, as the approvals of an organization list them. */
export const useApproveSaleReturnAction = () =>
  useWrite({
    send: ({ storeId, saleId, returnId }: ReturnOfSale) => salesApi.approveReturn(storeId, saleId, returnId),
    stale: ({ storeId, saleId }) => staleAfterSale(storeId, saleId),
  });

export const useRejectSaleReturnAction = () =>
  useWrite({
    send: ({ storeId, saleId, ...rejection }: ReturnOfSale & { note?: string }) =>
      salesApi.rejectReturn(storeId, saleId, rejection),
    stale: ({ storeId, saleId }) => staleAfterSale(storeId, saleId),
  });

export const useCreateSaleDocument = (saleId: number) =>
  useWrite({
    send: (document: SaleDocumentRequest) => salesApi.createDocument(saleId, document),
    stale: [['sales', saleId]],
  });
