import type { Look } from '@/old/create-once';
import type { Variant } from '@/records/variant';
import { productApi } from './api';

/** How a new variant is found again among those of its product. */
export const newVariantsOf = (productId: number, storeId: number): Look<object, Variant> => ({
  all: async () => (await productApi.storeProductDetails(storeId, productId)).variants,
  say: ({ title, quantity }) => [title, `${quantity} in stock`],
});
