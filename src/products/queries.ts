import { useQueryClient } from '@tanstack/react-query';
import { WORK_STALE_TIME } from '@/core/cache/stale-keys';
import { usePermissions } from '@/core/permissions/use-permissions';
import { useGatedPages, useGatedQuery } from '@/core/query-hooks';
import { productApi } from './api';
import { updateListedProduct } from './cached-products';

export const STOCK_PAGE_SIZE = 40;

/** The cache keys of products and variants. */
export const productKeys = {
  storeDetail: (storeId: number, productId: number) => ['stores', storeId, 'products', productId],
  storeDetailInfo: (storeId: number, productId: number) => ['stores', storeId, 'products', productId, 'details'],
  archives: (storeId: number) => ['stores', storeId, 'products', 'archives'],
  archiveDetail: (storeId: number, productId: number) => ['stores', storeId, 'products', 'archives', productId],
  importTemplate: (storeId: number) => ['stores', storeId, 'products', 'import-template', 'csv'],
  lowStock: (storeId: number) => ['stores', storeId, 'inventory', 'low-stock'],
  variants: (productId: number) => ['products', productId, 'variants'],
  variantImportTemplate: (productId: number) => ['products', productId, 'variants', 'import-template', 'csv'],
  editableVariant: (productId: number, variantId: number) => ['products', productId, 'variants', variantId, 'editable'],
  storeVariant: (storeId: number, variantId: number) => ['stores', storeId, 'variants', variantId],
  variantInventory: (storeId: number, variantId: number) => ['stores', storeId, 'variants', variantId, 'inventory'],
  variantHistoryInfinite: (storeId: number, variantId: number, pageSize: number) => [
    'stores',
    storeId,
    'variants',
    variantId,
    'inventory',
    'history',
    'infinite',
    pageSize,
  ],
  batches: (variantId: number, pageSize: number) => ['variants', variantId, 'batches', pageSize],
  batch: (variantId: number, batchId: number) => ['variants', variantId, 'batches', batchId, 'detail'],
  archivedVariants: (storeId: number) => ['stores', storeId, 'variants', 'archives'],
  archivedVariant: (storeId: number, variantId: number) => ['stores', storeId, 'variants', 'archives', variantId],
};

/** For data that is loaded whenever its page opens, since colleagues change it on other phones. */
const ALWAYS_STALE = 0;

/** The product as its form shows it. */
export const useStoreProduct = (storeId: number, productId: number) =>
  useGatedQuery({
    queryKey: productKeys.storeDetail(storeId, productId),
    queryFn: () => productApi.storeProduct(storeId, productId),
    enabled: productId,
  });

/** The product with its variants and figures. */
export function useStoreProductDetails(storeId: number, productId: number) {
  const cache = useQueryClient();
  return useGatedQuery({
    queryKey: productKeys.storeDetailInfo(storeId, productId),
    queryFn: async () => {
      const product = await productApi.storeProductDetails(storeId, productId);
      updateListedProduct(cache, storeId, productId, product);
      return product;
    },
    staleTime: ALWAYS_STALE,
    enabled: productId,
  });
}

export const useStoreVariantDetails = (storeId: number, variantId: number) =>
  useGatedQuery({
    queryKey: productKeys.storeVariant(storeId, variantId),
    queryFn: () => productApi.storeVariantDetails(storeId, variantId),
    staleTime: ALWAYS_STALE,
    enabled: variantId,
  });

export const useEditableVariant = (productId: number, variantId: number, enabled = true) =>
  useGatedQuery({
    queryKey: productKeys.editableVariant(productId, variantId),
    queryFn: () => productApi.variant(productId, variantId),
    staleTime: ALWAYS_STALE,
    enabled: productId && variantId && enabled,
  });

export const useProductVariants = (productId: number) =>
  useGatedQuery({
    queryKey: productKeys.variants(productId),
    queryFn: () => productApi.variants(productId),
    staleTime: ALWAYS_STALE,
    enabled: productId,
  });

export const useProductImportTemplate = (storeId: number, enabled = true) =>
  useGatedQuery({
    queryKey: productKeys.importTemplate(storeId),
    queryFn: () => productApi.storeProductImportTemplateCsv(storeId),
    enabled: storeId && enabled,
  });

export const useVariantImportTemplate = (productId: number, enabled = true) =>
  useGatedQuery({
    queryKey: productKeys.variantImportTemplate(productId),
    queryFn: () => productApi.productVariantImportTemplateCsv(productId),
    enabled: productId && enabled,
  });

/** Loads nothing without the right to see stock. */
export function useLowStockVariants(storeId: number, enabled = true) {
  const { can } = usePermissions();
  return useGatedQuery({
    queryKey: productKeys.lowStock(storeId),
    queryFn: () => productApi.lowStockVariants(storeId),
    staleTime: WORK_STALE_TIME,
    enabled: storeId && enabled && can('view_inventory', storeId),
  });
}

export const useStockBatch = (productId: number, variantId: number, batchId: number, enabled = true) =>
  useGatedQuery({
    staleTime: ALWAYS_STALE,
    queryKey: productKeys.batch(variantId, batchId),
    queryFn: () => productApi.stockBatch(productId, variantId, batchId),
    enabled: productId && variantId && batchId && enabled,
  });

export const useInfiniteStockHistory = (storeId: number, variantId: number, limit = STOCK_PAGE_SIZE, enabled = true) =>
  useGatedPages({
    staleTime: ALWAYS_STALE,
    queryKey: productKeys.variantHistoryInfinite(storeId, variantId, limit),
    fetchPage: (page) => productApi.variantInventoryHistory(storeId, variantId, page, limit),
    enabled: storeId && variantId && enabled,
  });

export const useInfiniteStockBatches = (
  productId: number,
  variantId: number,
  limit = STOCK_PAGE_SIZE,
  enabled = true,
) =>
  useGatedPages({
    staleTime: ALWAYS_STALE,
    queryKey: productKeys.batches(variantId, limit),
    fetchPage: (page) => productApi.stockBatches(productId, variantId, page, limit),
    enabled: productId && variantId && enabled,
  });

export const useArchivedProducts = (storeId: number) =>
  useGatedQuery({
    queryKey: productKeys.archives(storeId),
    queryFn: () => productApi.archivedProducts(storeId),
    enabled: storeId,
  });

export const useArchivedProduct = (storeId: number, productId: number) =>
  useGatedQuery({
    queryKey: productKeys.archiveDetail(storeId, productId),
    queryFn: () => productApi.archivedProduct(storeId, productId),
    enabled: storeId && productId,
  });

export const useStoreArchivedVariants = (storeId: number) =>
  useGatedQuery({
    queryKey: productKeys.archivedVariants(storeId),
    queryFn: () => productApi.storeArchivedVariants(storeId),
    enabled: storeId,
  });

export const useStoreArchivedVariant = (storeId: number, variantId: number) =>
  useGatedQuery({
    queryKey: productKeys.archivedVariant(storeId, variantId),
    queryFn: () => productApi.storeArchivedVariant(storeId, variantId),
    enabled: storeId && variantId,
  });
