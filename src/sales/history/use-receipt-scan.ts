import { useEffect, useEffectEvent, useState } from 'react';
import { getQueryErrorStatus } from '@/core/cache/query-cache';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { useIsInView } from '@/design/use-is-in-view';
import { useSaleQrLookup } from '../queries';

/** The page of a scanned sale, which opens the returns wizard. */
const returnsOf = (saleId: number, storeId: number) =>
  routeHref(APP_ROUTES.orgHistorySalesDetail, { saleId, storeId, openReturns: 1 });

/** Looks up the sale of a scanned receipt. `onFound` gets the address of its page. */
export function useReceiptScan(onFound: (page: ReturnType<typeof returnsOf>) => void) {
  const [code, setCode] = useState('');
  const { data, error, isFetching, refetch } = useSaleQrLookup(code);
  const saleId = data?.sale_id;
  const storeId = data?.store_id;

  // Waits while the user is on another page.
  const isInView = useIsInView();
  const open = useEffectEvent(onFound);
  useEffect(() => {
    if (!saleId || !storeId || !isInView) return;
    // Lets the user scan this receipt again.
    setCode('');
    open(returnsOf(saleId, storeId));
  }, [saleId, storeId, isInView]);

  const isUnknown = getQueryErrorStatus(error) === 404 || (data !== undefined && !(saleId && storeId));
  return {
    /** An unknown receipt can be looked up again by another scan. */
    scan: (scanned: string) => (scanned === code ? void refetch() : setCode(scanned)),
    startOver: () => setCode(''),
    isWaiting: code === '',
    isLooking: isFetching,
    /** The backend knows no such receipt. A lost answer doesn't count. */
    isUnknown: isUnknown && !isFetching,
    hasFailed: (isUnknown || error !== null) && !isFetching,
  };
}
