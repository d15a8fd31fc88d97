import { useEffect, useEffectEvent, useState } from 'react';
import { getQueryErrorStatus } from '@/core/cache/query-cache';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { openFromOutside } from '@/core/routes/go-to';
import { useIsInView } from '@/design/page/use-is-in-view';
import { useSaleQrLookup } from '../queries';

/** "unknown": the backend has no such receipt. "failed": the lookup got no answer, for instance. */
export type ReceiptScanStatus = 'ready' | 'loading' | 'unknown' | 'failed' | 'found';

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
    openFromOutside(routeHref(APP_ROUTES.orgHistorySalesDetail, { saleId, storeId, openReturns: 1 }));
  }, [saleId, storeId, isInView]);

  function statusOf(): ReceiptScanStatus {
    if (!code) return 'ready';
    if (isFetching) return 'loading';
    if (getQueryErrorStatus(error) === 404) return 'unknown';
    if (error) return 'failed';
    return saleId && storeId ? 'found' : 'unknown';
  }
  return {
    status: statusOf(),
    /** An unknown receipt can be looked up again by another scan. */
    scan: (scanned: string) => (scanned === code ? void refetch() : setCode(scanned)),
    startOver: () => setCode(''),
  };
}
