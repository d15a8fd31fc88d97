import { routeId, toPath } from '@/core/requests/path-segment';

/** The path that looks up a scanned or typed code. Throws "not found" for a code such as "..". */
export const variantLookupPath = (code: string): string => toPath(['variants', 'lookup', code]);

type SaleParams = Partial<Record<'variantId' | 'variant_id' | 'productId', string | string[]>>;

/** The variant to sell. The route calls it `productId`, and older links have other names for it. */
export const resolvePosVariantId = ({ variantId, variant_id, productId }: SaleParams): number =>
  routeId(variantId || variant_id || productId);
