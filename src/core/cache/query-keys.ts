type Id = number | string | null | undefined;

/** The cache keys that several features use. Other keys are in the `queries.ts` of their feature. */
export const queryKeys = {
  auth: {
    index: ['auth'],
    sessions: ['auth', 'sessions'],
  },
  appSettings: ['app-settings'],
  organization: {
    list: ['organizations'],
    detail: (orgId: Id) => ['organizations', orgId],
    members: (orgId: Id) => ['organizations', orgId, 'members'],
    insights: (orgId: Id) => ['organizations', orgId, 'insights'],
  },
  store: {
    list: ['stores'],
    detail: (storeId: Id) => ['stores', storeId],
    members: (storeId: Id) => ['stores', storeId, 'members'],
    sales: (storeId: Id) => ['stores', storeId, 'sales'],
    carts: (storeId: Id) => ['stores', storeId, 'carts'],
    products: (storeId: Id) => ['stores', storeId, 'products'],
    productsSale: (storeId: Id) => ['stores', storeId, 'products', 'sale'],
    // Outside the store's key: the list is large, and a change of stock doesn't affect it.
    catalogue: (storeId: Id) => ['store', 'catalogue', storeId],
  },
  product: { list: ['products'] },
  variant: {
    list: ['variants'],
    posDetail: (storeId: Id, variantId: Id) => ['stores', storeId, 'variants', variantId, 'pos-detail'],
  },
  sales: {
    detail: (saleId: Id, storeId?: Id) => (storeId ? ['store', storeId, 'sales', saleId] : ['sales', saleId]),
  },
} as const;
