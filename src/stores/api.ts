import { appendToFormData } from '@/core/formats/form-data';
import { api, type FetchInit } from '@/core/requests/api';
import { requireField } from '@/core/requests/api-error';
import { readLongList } from '@/core/requests/long-list';
import { readPage, toPage } from '@/core/requests/paging';
import type { Path } from '@/core/requests/path-segment';
import { readProductListItem, readVariantOnSale } from '@/products/read-product';
import type { ActivityEntry } from '@/records/activity';
import type { OrganizationMember } from '@/records/organization';
import type { PaginatedPage } from '@/records/page';
import type { ProductListItem } from '@/records/product';
import type { Sale } from '@/records/sale';
import type {
  DashboardSummary,
  PlatformCategoryGroup,
  StoreCategoryOption,
  StoreDraft,
  StoreProfile,
  StoreRecord,
  StoreSettings,
} from '@/records/store';
import type { ListedVariant, VariantOnSale, VariantPosDetail } from '@/records/variant';
import { readSalePage } from '@/sales/read-sale';
import { readStore, readStoreProfile, readStoreSettings } from './read-store';

type Id = number | string;

const PRODUCTS_PER_PAGE = 100;
const PAGES_AT_ONCE = 5;

const at = (storeId: Id, ...rest: Id[]): Path => ['stores', storeId, ...rest];

export const storeApi = {
  get: (storeId: Id) => api.get<StoreRecord>(at(storeId)).then(readStore),
  profile: (storeId: Id) => api.get<StoreProfile>(at(storeId, 'profile')).then(readStoreProfile),
  products: async (storeId: Id, page = 1, signal?: AbortSignal): Promise<PaginatedPage<ProductListItem>> => {
    const params = { limit: PRODUCTS_PER_PAGE, page: page > 1 ? page : null };
    const reply = toPage<ProductListItem>(await api.get(at(storeId, 'products'), { params, signal }));
    return { ...reply, results: reply.results.map(readProductListItem), page };
  },
  /** Loads a page, which says how many there are, then the next ones at the same time. Returns all of them as one page. */
  productsFrom: async (storeId: Id, page: number, signal?: AbortSignal): Promise<PaginatedPage<ProductListItem>> => {
    const first = await storeApi.products(storeId, page, signal);
    const last = Math.min(Math.ceil((first.count ?? 0) / PRODUCTS_PER_PAGE), page + PAGES_AT_ONCE);
    const others: Promise<PaginatedPage<ProductListItem>>[] = [];
    for (let next = page + 1; next <= last; next += 1) others.push(storeApi.products(storeId, next, signal));
    const pages = [first, ...(await Promise.all(others))];
    return { ...(pages.at(-1) ?? first), results: pages.flatMap(({ results }) => results) };
  },
  variants: async (storeId: Id): Promise<PaginatedPage<ListedVariant>> => ({
    ...toPage<ListedVariant>(await readLongList(at(storeId, 'variants', 'store'))),
    page: 1,
  }),
  productsOnSale: async (storeId: Id, page = 1, limit?: number, search?: string, signal?: AbortSignal) => {
    const path = at(storeId, 'variants', 'pos');
    const reply = await readPage<VariantOnSale>(path, { page, limit, search: search?.trim() }, signal);
    return { ...reply, results: reply.results.map(readVariantOnSale) };
  },
  posDetail: async (storeId: Id, variantId: Id, quiet: FetchInit['quiet'] = [404]): Promise<VariantPosDetail> => {
    const reply = await api.get<VariantPosDetail>(at(storeId, 'variants', variantId, 'pos-detail'), { quiet });
    return { ...readVariantOnSale(reply), store_settings: reply.store_settings };
  },
  members: (storeId: Id) => api.get<OrganizationMember[]>(at(storeId, 'members')),
  memberProfile: (storeId: Id, memberId: Id) =>
    api.get<OrganizationMember>(at(storeId, 'members', memberId, 'profile')),
  deleteMember: (storeId: Id, memberId: Id) => api.delete(at(storeId, 'members', memberId)),
  categories: (storeId: Id) => api.get<StoreCategoryOption[]>(at(storeId, 'categories')),
  platformCategories: () => api.get<PlatformCategoryGroup[]>('/categories/tree/'),
  sales: (storeId: Id, page = 1, limit?: number) =>
    readPage<Sale>(at(storeId, 'sales-list'), { page, limit }).then(readSalePage),
  activities: (storeId: Id, page = 1, limit?: number) =>
    readPage<ActivityEntry>(at(storeId, 'activities'), { page, limit }),
  dashboard: (storeId: Id, start_date: string, end_date: string) =>
    api.get<DashboardSummary>(at(storeId, 'dashboard'), { params: { start_date, end_date } }),
  settings: (storeId: Id) => api.get<StoreSettings>(at(storeId, 'settings')).then(readStoreSettings),
  updateSettings: (storeId: Id, changes: Partial<StoreSettings>) =>
    api.patch<StoreSettings>(at(storeId, 'settings'), changes),
  create: (store: StoreDraft) => requireField('id', api.post<StoreRecord>('/stores/', appendToFormData(store))),
  update: (storeId: Id, store: StoreDraft) => api.patch<StoreRecord>(at(storeId), appendToFormData(store)),
  delete: (storeId: Id) => api.delete(at(storeId)),
};
