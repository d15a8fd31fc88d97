import { routeId, toPath } from '@/core/requests/path-segment';

/** Where the backend finds the variant behind a scanned or typed code; throws "not found" for one that names no place. */
export const variantLookupPath = (code: string): string => toPath(['variants', 'lookup', code]);

type SaleParams = Partial<Record<'variantId' | 'variant_id' | 'productId', string | string[]>>;

/** The variant to sell: older links have other names for it, and the route itself calls it a product. */
export const resolvePosVariantId = ({ variantId, variant_id, productId }: SaleParams): number =>
  routeId(variantId || variant_id || productId);
