import type { Look } from '@/core/requests/once/create-once';
import type { Variant } from '@/records/variant';
import { productApi } from './api';

/** How a new variant is found again: by its product alone, since a colleague may have corrected all that tells it apart. */
export const newVariantsOf = (productId: number, storeId: number): Look<{ product: number }, Variant> => ({
  all: async () => (await productApi.storeProductDetails(storeId, productId)).variants,
  toValues: () => ({ product: productId }),
  by: ['product'],
  say: ({ title, quantity }) => [title, `${quantity} in stock`],
});
