type Id = number | string | null | undefined;
type Day = string | null | undefined;

export const POS_SALE_PRODUCTS_PAGE_SIZE = 20;

const auth = {
  index: ['auth'],
  sessions: ['auth', 'sessions'],
  sessionSnapshot: ['auth', 'session', 'snapshot'],
} as const;

const organization = {
  list: ['organizations'],
  detail: (orgId: Id) => ['organizations', orgId],
  profile: (orgId: Id) => ['organizations', orgId, 'profile'],
  settings: (orgId: Id) => ['organizations', orgId, 'settings'],
  members: (orgId: Id) => ['organizations', orgId, 'members'],
  stores: (orgId: Id) => ['organizations', orgId, 'stores'],
  sales: (orgId: Id) => ['organizations', orgId, 'sales'],
  activities: (orgId: Id) => ['organizations', orgId, 'activities'],
  activitiesInfinite: (orgId: Id, pageSize: number) => ['organizations', orgId, 'activities', 'infinite', pageSize],
  salesInfinite: (orgId: Id, pageSize: number) => ['organizations', orgId, 'sales', 'infinite', pageSize],
  dashboard: (orgId: Id, start: Day, end: Day) => ['organizations', orgId, 'dashboard', start, end],
  lowStock: (orgId: Id, limit?: number | null) => ['organizations', orgId, 'low-stock', limit ?? null],
  insights: (orgId: Id) => ['organizations', orgId, 'insights'],
  closeReport: (orgId: Id, date: Day) => ['organizations', orgId, 'close_report', date],
  slugAvailability: (slug: string, excludedOrgId?: Id) => ['organizations', 'slug-availability', slug, excludedOrgId],
} as const;

const store = {
  list: ['stores'],
  active: ['stores', 'active'],
  detail: (storeId: Id) => ['stores', storeId],
  profile: (storeId: Id) => ['stores', storeId, 'profile'],
  products: (storeId: Id) => ['stores', storeId, 'products'],
  variants: (storeId: Id) => ['stores', storeId, 'variants'],
  // Outside the store's key: the list is large, and a change of stock doesn't affect it.
  catalogue: (storeId: Id) => ['store', 'catalogue', storeId],
  // The records that notes and tags are about. A sale doesn't change them.
  members: (storeId: Id) => ['stores', storeId, 'members'],
  categories: (storeId: Id) => ['stores', storeId, 'categories'],
  sales: (storeId: Id) => ['stores', storeId, 'sales'],
  activities: (storeId: Id) => ['stores', storeId, 'activities'],
  settings: (storeId: Id) => ['stores', storeId, 'settings'],
  customers: (storeId: Id) => ['stores', storeId, 'customers'],
  carts: (storeId: Id) => ['stores', storeId, 'carts'],
  productsSale: (storeId: Id) => ['stores', storeId, 'products', 'sale'],
  productsSaleInfinite: (storeId: Id, pageSize: number, search = '') => [
    'stores',
    storeId,
    'products',
    'sale',
    'infinite',
    pageSize,
    search,
  ],
  memberDetail: (storeId: Id, memberId: Id) => ['stores', storeId, 'members', memberId],
  salesInfinite: (storeId: Id, pageSize: number) => ['stores', storeId, 'sales', 'infinite', pageSize],
  salesDateRange: (storeId: Id, start: Day, end: Day, limit?: number | null) => [
    'stores',
    storeId,
    'sales',
    'date-range',
    start,
    end,
    limit ?? null,
  ],
  activitiesInfinite: (storeId: Id, pageSize: number) => ['stores', storeId, 'activities', 'infinite', pageSize],
  dashboard: (storeId: Id, start: Day, end: Day) => ['stores', storeId, 'dashboard', start, end],
  closeReport: (storeId: Id, date: Day) => ['stores', storeId, 'close_report', date],
} as const;

const inventory = {
  lowStock: (storeId: Id) => ['stores', storeId, 'inventory', 'low-stock'],
  variantInventory: (storeId: Id, variantId: Id) => ['stores', storeId, 'variants', variantId, 'inventory'],
  variantHistory: (storeId: Id, variantId: Id) => ['stores', storeId, 'variants', variantId, 'inventory', 'history'],
  variantHistoryInfinite: (storeId: Id, variantId: Id, pageSize: number) => [
    'stores',
    storeId,
    'variants',
    variantId,
    'inventory',
    'history',
    'infinite',
    pageSize,
  ],
} as const;

const product = {
  list: ['products'],
  saleDetail: (productId: Id) => ['products', productId, 'sale'],
  storeList: store.products,
  saleList: store.productsSale,
  storeDetail: (storeId: Id, productId: Id) => ['stores', storeId, 'products', productId],
  storeDetailInfo: (storeId: Id, productId: Id) => ['stores', storeId, 'products', productId, 'details'],
  archives: (storeId: Id) => ['stores', storeId, 'products', 'archives'],
  archiveDetail: (storeId: Id, productId: Id) => ['stores', storeId, 'products', 'archives', productId],
  variants: (productId: Id) => ['products', productId, 'variants'],
  variant: (productId: Id, variantId: Id) => ['products', productId, 'variants', variantId],
  variantArchives: (productId: Id) => ['products', productId, 'variants', 'archives'],
  variantArchiveDetail: (productId: Id, variantId: Id) => ['products', productId, 'variants', 'archives', variantId],
  importTemplate: (storeId: Id) => ['stores', storeId, 'products', 'import-template', 'csv'],
  variantImportTemplate: (productId: Id) => ['products', productId, 'variants', 'import-template', 'csv'],
  ...inventory,
} as const;

const variant = {
  list: ['variants'],
  saleDetail: (variantId: Id) => ['variants', variantId, 'sale'],
  storeList: store.variants,
  storeDetail: (storeId: Id, variantId: Id) => ['stores', storeId, 'variants', variantId],
  storeDetailInfo: (storeId: Id, variantId: Id) => ['stores', storeId, 'variants', variantId, 'details'],
  posDetail: (storeId: Id, variantId: Id) => ['stores', storeId, 'variants', variantId, 'pos-detail'],
  editable: (productId: Id, variantId: Id) => ['products', productId, 'variants', variantId, 'editable'],
  ...inventory,
} as const;

export const queryKeys = {
  auth,
  organization,
  store,
  product,
  variant,
  appSettings: ['app-settings'],
  support: {
    requests: ['support', 'requests'],
    requestDetail: (requestId: Id) => ['support', 'requests', requestId],
  },
  policy: ['policy'],
  notifications: {
    infinite: (unreadOnly: boolean, pageSize: number) => [
      'notifications',
      'infinite',
      unreadOnly ? 'unread' : 'all',
      pageSize,
    ],
    unreadCount: ['notifications', 'unread-count'],
    preferences: ['notifications', 'preferences'],
  },
  sales: {
    detail: (saleId: Id, storeId?: Id) => (storeId ? ['store', storeId, 'sales', saleId] : ['sales', saleId]),
  },
} as const;
