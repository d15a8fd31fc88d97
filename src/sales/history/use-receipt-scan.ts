import { useEffect, useEffectEvent, useState } from 'react';
import { getQueryErrorStatus } from '@/core/cache/query-cache';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { openLink } from '@/core/routes/go-to';
import { useIsInView } from '@/design/page/use-is-in-view';
import { useSaleQrLookup } from '../queries';

/** Looks up the sale of a scanned receipt. Closes the scanner and opens the return of that sale. */
export function useReceiptScan(closeScanner: () => void) {
  const [code, setCode] = useState('');
  const { data, error, isFetching, refetch } = useSaleQrLookup(code);
  const saleId = data?.sale_id;
  const storeId = data?.store_id;

  // Waits while the user is on another page.
  const isInView = useIsInView();
  const close = useEffectEvent(closeScanner);
  useEffect(() => {
    if (!saleId || !storeId || !isInView) return;
    // Lets the user scan this receipt again.
    setCode('');
    close();
    openLink(routeHref(APP_ROUTES.orgHistorySalesDetail, { saleId, storeId, openReturns: 1 }));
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
