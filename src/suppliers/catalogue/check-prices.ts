import type { QueryClient } from '@tanstack/react-query';
import { readAnew } from '@/core/cache/read-anew';
import { lookAgain } from '@/core/look-again';
import { beforeSending } from '@/core/requests/api-error';
import type { SupplierCatalogItem } from '@/records/supplier';
import { supplierApi } from '../api';
import { supplierKeys } from '../queries';

/** Nothing is ordered or imported at a price that the user has not seen. What is offered no more is refused. */
export async function checkPrices(
  cache: QueryClient,
  orgId: number,
  supplierOrgId: number,
  seen: SupplierCatalogItem[],
): Promise<void> {
  const read = () => supplierApi.browseSupplierCatalog(orgId, supplierOrgId);
  const offers = await readAnew(cache, supplierKeys.catalog(orgId, supplierOrgId), read).catch((error) => {
    throw beforeSending(error);
  });
  const changes = seen.flatMap(({ id, product_title, variant_label, supplier_price }) => {
    const now = offers.find((offer) => offer.id === id)?.supplier_price ?? supplier_price;
    const name = [product_title, variant_label].filter(Boolean).join(' ');
    return now === supplier_price ? [] : `${name} costs ${now} now, no longer ${supplier_price}.`;
  });
  if (changes.length) throw lookAgain([...changes, 'Press again to take it at that price.'].join('\n'));
}
