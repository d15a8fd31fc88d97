import { appendToFormData } from '@/core/formats/form-data';
import { api } from '@/core/requests/api';
import { getNextActivitiesPage, toPage } from '@/core/requests/paging';
import { pathSegment } from '@/core/requests/path-segment';
import type { ActivityEntry } from '@/records/activity';
import type { OrganizationMember } from '@/records/organization';
import type { PaginatedPage } from '@/records/page';
import type { Product } from '@/records/product';
import type { Sale } from '@/records/sale';
import type {
  DashboardSummary,
  PlatformCategoryGroup,
  StoreCategoryOption,
  StoreRecord,
  StoreSettings,
} from '@/records/store';
import type { Variant } from '@/records/variant';

type Id = number | string;

const at = async (storeId: Id, ...rest: Id[]) =>
  `/stores/${[storeId, ...rest].map((part) => pathSegment(part)).join('/')}/`;

type PageRequest = { page?: number; limit?: number; search?: string };

async function readPage<Item>(path: Promise<string>, request: PageRequest = {}): Promise<PaginatedPage<Item>> {
  const { page = 1, limit, search } = request;
  const params = { page, limit: limit || null, search: search?.trim() || null };
  return { ...toPage<Item>(await api.get(await path, { params })), page };
}

/** The products of a store as one page, however many requests that takes: a big store must not lose the rest. */
async function readAllProducts(storeId: Id): Promise<PaginatedPage<Product>> {
  const path = await at(storeId, 'products');
  const results: Product[] = [];
  let page: number | null = null;
  do {
    const reply = toPage<Product>(await api.get(path, { params: { limit: 100, page } }));
    results.push(...reply.results);
    page = getNextActivitiesPage(reply.next);
  } while (page);
  return { results, next: null, previous: null, count: results.length, page: 1 };
}

export const storeApi = {
  get: async (storeId: Id) => api.get<StoreRecord>(await at(storeId)),
  profile: async (storeId: Id) => api.get<StoreRecord>(await at(storeId, 'profile')),
  products: readAllProducts,
  variants: async (storeId: Id): Promise<PaginatedPage<Variant>> => ({
    ...toPage<Variant>(await api.get(await at(storeId, 'variants', 'store'))),
    page: 1,
  }),
  productsOnSale: (storeId: Id, page = 1, limit?: number, search?: string) =>
    readPage<Variant>(at(storeId, 'variants', 'pos'), { page, limit, search }),
  posDetail: async (storeId: Id, variantId: Id) =>
    api.get<Variant>(await at(storeId, 'variants', variantId, 'pos-detail')),
  members: async (storeId: Id) => api.get<OrganizationMember[]>(await at(storeId, 'members')),
  memberProfile: async (storeId: Id, memberId: Id) =>
    api.get<OrganizationMember>(await at(storeId, 'members', memberId, 'profile')),
  deleteMember: async (storeId: Id, memberId: Id) => api.delete(await at(storeId, 'members', memberId)),
  categories: async (storeId: Id) => api.get<StoreCategoryOption[]>(await at(storeId, 'categories')),
  platformCategories: () => api.get<PlatformCategoryGroup[]>('/categories/tree/'),
  sales: (storeId: Id, page = 1, limit?: number) => readPage<Sale>(at(storeId, 'sales-list'), { page, limit }),
  activities: (storeId: Id, page = 1, limit?: number) =>
    readPage<ActivityEntry>(at(storeId, 'activities'), { page, limit }),
  dashboard: async (storeId: Id, start_date: string, end_date: string) =>
    api.get<DashboardSummary>(await at(storeId, 'dashboard'), { params: { start_date, end_date } }),
  settings: async (storeId: Id) => api.get<StoreSettings>(await at(storeId, 'settings')),
  updateSettings: async (storeId: Id, changes: Partial<StoreSettings>) =>
    api.patch<StoreSettings>(await at(storeId, 'settings'), changes),
  create: (store: Partial<StoreRecord>) => api.post<StoreRecord>('/stores/', appendToFormData(store)),
  update: async (storeId: Id, store: Partial<StoreRecord>) =>
    api.patch<StoreRecord>(await at(storeId), appendToFormData(store)),
  delete: async (storeId: Id) => api.delete(await at(storeId)),
};
