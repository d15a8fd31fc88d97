import { type QueryClient, useQueryClient } from '@tanstack/react-query';
import { queryKeys } from '@/core/cache/query-keys';
import { STALE_AFTER_CATALOGUE_CHANGE, staleAfterStockChange, stockKeys } from '@/core/cache/stale-keys';
import { useWrite } from '@/core/query-hooks';
import type { PaginatedPage } from '@/records/page';
import type { ProductDraft } from '@/records/product';
import type {
  RestockRequest,
  StockAdjustRequest,
  StockRestoreRequest,
  StockTransferRequest,
} from '@/records/stock-change';
import type { UploadFile } from '@/records/upload';
import type { Variant, VariantDraft, VariantPrice } from '@/records/variant';
import { useWorkplaceCheck } from '@/stores/use-work-in-store';
import { type ImportOptions, type PriceReply, productApi } from './api';
import { dropProduct } from './product-pages';
import { changeVariants, dropVariant, mergeSavedVariant, readVariantList } from './variant-list';

// Whatever is changed here shows on many pages: what each change makes stale stands in `stale-keys.ts`.

type ById = { id: number };
type Import = { file: UploadFile; duplicatePolicy?: ImportOptions['duplicate_policy']; dryRun?: boolean };

const importOptions = ({ duplicatePolicy = 'skip', dryRun = false }: Import) => ({
  duplicate_policy: duplicatePolicy,
  dry_run: dryRun,
});

/** What is gone must not be asked for again by the refresh. */
const forgetProduct =
  (storeId: number) =>
  (cache: QueryClient, _: unknown, { id }: ById) => {
    cache.removeQueries({ queryKey: queryKeys.product.storeDetail(storeId, id) });
    dropProduct(cache, storeId, id);
  };

export const useProductSave = (storeId: number) =>
  useWrite({
    send: (product: ProductDraft) =>
      product.id ? productApi.update(storeId, product.id, product) : productApi.create(storeId, product),
    stale: STALE_AFTER_CATALOGUE_CHANGE,
    patch: (cache, saved) => cache.setQueryData(queryKeys.product.storeDetail(storeId, Number(saved.id)), saved),
  });

export const useProductDelete = (storeId: number) =>
  useWrite({
    send: ({ id }: ById) => productApi.delete(storeId, id).then(() => id),
    stale: STALE_AFTER_CATALOGUE_CHANGE,
    patch: forgetProduct(storeId),
  });

export const useProductHardDelete = (storeId: number) =>
  useWrite({
    send: ({ id }: ById) => productApi.hardDelete(storeId, id).then(() => id),
    stale: STALE_AFTER_CATALOGUE_CHANGE,
    patch: forgetProduct(storeId),
  });

export const useProductDuplicate = (storeId: number) =>
  useWrite({
    send: ({ productId }: { productId: number }) => productApi.duplicateProduct(storeId, productId),
    stale: STALE_AFTER_CATALOGUE_CHANGE,
  });

export const useProductImport = (storeId: number) =>
  useWrite({
    send: (given: Import) => productApi.importStoreProducts(storeId, given.file, importOptions(given)),
    stale: STALE_AFTER_CATALOGUE_CHANGE,
  });

export function useVariantImport(productId: number, storeId: number) {
  const checkStore = useWorkplaceCheck(storeId);
  return useWrite({
    send: async (given: Import) => {
      await checkStore();
      return productApi.importProductVariants(productId, given.file, importOptions(given));
    },
    stale: STALE_AFTER_CATALOGUE_CHANGE,
  });
}

export function useVariantSave(productId: number, storeId: number) {
  const checkStore = useWorkplaceCheck(storeId);
  return useWrite({
    send: (variant: VariantDraft): Promise<PriceReply> =>
      variant.id
        ? productApi.updateVariant(productId, variant.id, variant)
        : productApi.createVariant(productId, variant, checkStore),
    stale: STALE_AFTER_CATALOGUE_CHANGE,
    patch: (cache, saved) => {
      // The answer to a changed price may hold no more than that.
      if (isWholeVariant(saved)) changeVariants(cache, productId, (cached) => mergeSavedVariant(cached, saved));
    },
  });
}

const isWholeVariant = (reply: PriceReply): reply is Variant => Boolean(reply?.id && reply.inventory_stock);

export const useVariantPriceUpdate = (productId: number) =>
  useWrite({
    send: ({ id, price }: { id?: number; price?: VariantPrice }) =>
      productApi.updateVariantPrice(productId, id ?? 0, price ?? {}),
    stale: STALE_AFTER_CATALOGUE_CHANGE,
    patch: (cache, reply, { id, price }) => {
      if (!price || reply?.price_update_status === 'pending_approval') return;
      const priced = (entry: Variant) => (entry.id === id ? { ...entry, price } : entry);
      changeVariants(cache, productId, (cached) => {
        const list = readVariantList(cached).map(priced);
        return Array.isArray(cached) ? list : { ...cached, results: list };
      });
    },
  });

export const useVariantDelete = (productId: number) =>
  useWrite({
    send: ({ id }: ById) => productApi.deleteVariant(productId, id).then(() => id),
    stale: STALE_AFTER_CATALOGUE_CHANGE,
    patch: (cache, id) => dropVariant(cache, productId, id),
  });

export const useVariantHardDelete = (productId: number) =>
  useWrite({
    send: ({ id }: ById) => productApi.hardDeleteVariant(productId, id).then(() => id),
    stale: STALE_AFTER_CATALOGUE_CHANGE,
    patch: (cache, id) => dropVariant(cache, productId, id),
  });

export const useVariantDuplicate = (productId: number) =>
  useWrite({
    send: ({ variantId }: { variantId: number }) => productApi.duplicateVariant(productId, variantId),
    stale: STALE_AFTER_CATALOGUE_CHANGE,
  });

/** Counts as done when the list has come back in its new order. */
export function useVariantReorder(productId: number) {
  const cache = useQueryClient();
  return useWrite({
    send: async ({ variantIds }: { variantIds: number[] }) => {
      await productApi.reorderProductVariants(productId, variantIds);
      await cache.invalidateQueries({ queryKey: queryKeys.product.variants(productId) });
    },
    stale: STALE_AFTER_CATALOGUE_CHANGE,
  });
}

type StockChange<Request> = { variantId: number; data: Request };

/** The till finds goods in its list of names: the first that a store gets of a variant adds one, the next change none. */
const nameFirstOnes =
  (storeId: number) =>
  (cache: QueryClient, _: unknown, { variantId }: { variantId: number }) => {
    const queryKey = queryKeys.store.catalogue(storeId);
    const names = cache.getQueryData<PaginatedPage<{ id: number }>>(queryKey)?.results;
    if (!names?.some(({ id }) => id === variantId)) void cache.invalidateQueries({ queryKey });
  };

export function useAddStockQuery(productId: number, storeId: number) {
  const checkStore = useWorkplaceCheck(storeId);
  return useWrite({
    send: ({ variantId, data }: StockChange<RestockRequest>) =>
      productApi.addStock(productId, variantId, data, checkStore),
    stale: staleAfterStockChange(storeId),
    patch: nameFirstOnes(storeId),
  });
}

export const useVariantStockAdjust = (storeId: number) =>
  useWrite({
    send: ({ variantId, data }: StockChange<StockAdjustRequest>) =>
      productApi.adjustVariantStock(storeId, variantId, data),
    stale: staleAfterStockChange(storeId),
    patch: nameFirstOnes(storeId),
    doubtful: stockKeys(storeId),
  });

export const useVariantStockRestore = (storeId: number) =>
  useWrite({
    send: ({ variantId, data }: StockChange<StockRestoreRequest>) =>
      productApi.restoreVariantStock(storeId, variantId, data),
    stale: staleAfterStockChange(storeId),
    doubtful: stockKeys(storeId),
  });

export const useVariantThresholdUpdate = (storeId: number) =>
  useWrite({
    send: ({ variantId, lowStockThreshold }: { variantId: number; lowStockThreshold: number }) =>
      productApi.updateVariantInventoryThreshold(storeId, variantId, lowStockThreshold),
    stale: staleAfterStockChange(storeId),
  });

export const useInventoryTransfer = (orgId: number | null | undefined, storeId: number) =>
  useWrite({
    send: async (transfer: StockTransferRequest) => {
      if (!orgId) throw new Error('Organization is required');
      return productApi.transferVariantInventory(orgId, transfer);
    },
    stale: ({ to_store_id }) => [
      ...staleAfterStockChange(storeId),
      queryKeys.store.detail(to_store_id),
      queryKeys.store.catalogue(to_store_id),
    ],
    doubtful: stockKeys(storeId),
  });

export const useRestoreProduct = (storeId: number) =>
  useWrite({
    send: (productId: number) => productApi.restoreProduct(storeId, productId),
    stale: STALE_AFTER_CATALOGUE_CHANGE,
    patch: (cache, _, productId) =>
      cache.removeQueries({ queryKey: queryKeys.product.archiveDetail(storeId, productId) }),
  });

export const useRestoreStoreVariant = (storeId: number) =>
  useWrite({
    send: (variantId: number) => productApi.restoreStoreVariant(storeId, variantId),
    stale: STALE_AFTER_CATALOGUE_CHANGE,
  });
