import type { QueryClient } from '@tanstack/react-query';
import { readAnew } from '@/core/cache/read-anew';
import { readToSend } from '@/core/requests/api-error';
import { lookAgain } from '@/old/look-again';
import type { SupplierCatalogItem } from '@/records/supplier';
import { supplierApi } from '../api';
import { supplierKeys } from '../queries';

export const nameOf = ({ product_title, variant_label }: SupplierCatalogItem) =>
  [product_title, variant_label].filter(Boolean).join(' ');

/**
 * Nothing is ordered or imported that the user has not seen, nor at another price: `seen` is each offer as it was when they
 * chose it, or when they were told of a change since. What is offered no more is refused.
 */
export async function checkOffers(
  cache: QueryClient,
  orgId: number,
  supplierOrgId: number,
  seen: SupplierCatalogItem[],
  tell: (now: SupplierCatalogItem[]) => void,
): Promise<void> {
  const read = () => supplierApi.browseSupplierCatalog(orgId, supplierOrgId);
  const offers = await readToSend(readAnew(cache, supplierKeys.catalog(orgId, supplierOrgId), read));
  const latest = seen.map((offer) => offers.find(({ id }) => id === offer.id) ?? offer);
  const changes = latest.flatMap((now, index) => {
    const offer = seen[index] ?? now;
    const [name, price] = [nameOf(now), now.supplier_price];
    return [
      name !== nameOf(offer) && `${nameOf(offer)} is ${name} now.`,
      price !== offer.supplier_price && `${name} costs ${price} now, no longer ${offer.supplier_price}.`,
    ].filter(Boolean);
  });
  if (!changes.length) return;
  tell(latest);
  throw lookAgain([...changes, 'Press again to take it as it is now.'].join('\n'));
}
