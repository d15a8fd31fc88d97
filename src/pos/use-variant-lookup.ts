import { useQueryClient } from '@tanstack/react-query';
import { useCallback, useRef, useState } from 'react';
import { getQueryErrorStatus } from '@/core/cache/query-cache';
import { queryKeys } from '@/core/cache/query-keys';
import { api } from '@/core/requests/api';
import type { CodeScannerHandle } from '@/products/scanner/code-scanner';
import type { VariantOnSale } from '@/records/variant';
import { storeApi } from '@/stores/api';
import { variantLookupPath } from './variant-lookup';

interface VariantLookup<Found> {
  /** The store to look in, where that may not be the one where the user works. */
  storeId?: number;
  /** Gives what the caller needs of the variant. It may fail with a 404 too. */
  read: (variant: VariantOnSale, code: string) => Found | Promise<Found>;
  onFound: (found: Found, camera: CodeScannerHandle) => void;
  onFailed?: (isUnknown: boolean, camera: CodeScannerHandle) => void;
}

const NOTHING = { loading: false, error: false };

/** Looks up the variant behind a scanned code. The result fits into `ScannerDialog`. */
export function useVariantLookup<Found>({ storeId, read, onFound, onFailed }: VariantLookup<Found>) {
  const cache = useQueryClient();
  const latest = useRef<CodeScannerHandle>(null);
  const [lookup, setLookup] = useState(NOTHING);
  /** Each opening of the scanner drops the lookup before it. */
  const scannerRef = useCallback((camera: CodeScannerHandle | null) => {
    latest.current = camera;
    setLookup(NOTHING);
  }, []);

  /** A code that was looked up before is read at once, while the backend confirms that it still means the same variant. */
  async function find(code: string): Promise<Found> {
    const queryKey = [...queryKeys.store.codes, code];
    const known = cache.getQueryData<VariantOnSale>(queryKey);
    const early = known && Promise.resolve(read(known, code));
    early?.catch(() => undefined);
    const variant = await cache.fetchQuery({
      queryKey,
      queryFn: () => api.get<VariantOnSale>(variantLookupPath(code), { quiet: [404] }),
      retry: false,
      staleTime: 0,
    });
    return early && known.id === variant.id ? early : read(variant, code);
  }

  /** The lookup searches the user's own store. Another store may have the same goods under a product of its own. */
  async function findThere(code: string, error: unknown): Promise<Found> {
    if (!storeId || getQueryErrorStatus(error) !== 404) throw error;
    const { results } = await storeApi.productsOnSale(storeId, 1, undefined, code);
    const own = results.find(({ barcode, sku }) => [barcode, sku].includes(code));
    if (!own) throw error;
    return read(own, code);
  }

  async function look(code: string) {
    const camera = latest.current;
    if (!code || !camera) return;
    const isAsking = () => latest.current === camera;
    setLookup({ loading: true, error: false });
    try {
      const found = await find(code).catch((error) => findThere(code, error));
      if (!isAsking()) return;
      onFound(found, camera);
      setLookup(NOTHING);
    } catch (error) {
      if (!isAsking()) return;
      // Other failures were told already, and don't mean that the code is unknown.
      const isUnknown = getQueryErrorStatus(error) === 404;
      setLookup({ loading: false, error: isUnknown });
      onFailed?.(isUnknown, camera);
    }
  }

  return { scannerRef, lookup, handleLookup: (code: string) => void look(code) };
}
