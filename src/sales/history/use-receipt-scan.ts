import { useEffect, useEffectEvent, useState } from 'react';
import { getQueryErrorStatus } from '@/core/cache/query-cache';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { useIsInView } from '@/design/use-is-in-view';
import { useSaleQrLookup } from '../queries';

/** The page of a scanned sale, where the returns wizard then opens by itself. */
const returnsOf = (saleId: number, storeId: number) =>
  routeHref(APP_ROUTES.orgHistorySalesDetail, { saleId, storeId, openReturns: 1 });

/** Looks up the sale of a scanned receipt; `onFound` gets the page that it leads to. */
export function useReceiptScan(onFound: (page: ReturnType<typeof returnsOf>) => void) {
  const [code, setCode] = useState('');
  const { data, error, isFetching, refetch } = useSaleQrLookup(code);
  const saleId = data?.sale_id;
  const storeId = data?.store_id;

  // Whoever has another page open by now gets there when they are back.
  const isInView = useIsInView();
  const open = useEffectEvent(onFound);
  useEffect(() => {
    if (!saleId || !storeId || !isInView) return;
    // The same receipt may be scanned again later.
    setCode('');
    open(returnsOf(saleId, storeId));
  }, [saleId, storeId, isInView]);

  const isUnknown = getQueryErrorStatus(error) === 404 || (data !== undefined && !(saleId && storeId));
  return {
    /** A receipt that was looked up in vain is looked up again. */
    scan: (scanned: string) => (scanned === code ? void refetch() : setCode(scanned)),
    startOver: () => setCode(''),
    isWaiting: code === '',
    isLooking: isFetching,
    /** There is no such receipt; a lost reply says nothing about it. */
    isUnknown: isUnknown && !isFetching,
    hasFailed: (isUnknown || error !== null) && !isFetching,
  };
}
