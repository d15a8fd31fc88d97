import type { QueryClient } from '@tanstack/react-query';
import { changeList, dropRow } from '@/core/cache/paged-list';
import { STALE_AFTER_CATALOGUE_CHANGE, staleAfterStockChange } from '@/core/cache/stale-keys';
import { useGatedQuery } from '@/core/query-hooks';
import { useWrite } from '@/core/use-write';
import { orgKeys } from '@/organizations/queries';
import type {
  PurchaseOrder,
  PurchaseOrderDraft,
  PurchaseOrderListParams,
  PurchaseOrderShipment,
  PurchaseOrderStatus,
  ReceiveReceipt,
} from '@/records/purchase-order';
import type {
  BusinessType,
  CatalogImport,
  CatalogItemDraft,
  ConnectionRequest,
  RelationshipAction,
  RelationshipListParams,
  SupplierProfile,
  SupplierProfilePayload,
  SupplierRating,
  SupplierSearchParams,
  ThreadMessage,
} from '@/records/supplier';
import { supplierApi } from './api';
import { withReceived } from './order/order-lines';

const keyOf = (orgId: number, ...rest: unknown[]) => [...orgKeys.detail(orgId), ...rest];

export const supplierKeys = {
  searches: ['suppliers', 'search'],
  search: (params: SupplierSearchParams) => ['suppliers', 'search', params],
  public: (supplierOrgId: number) => ['suppliers', supplierOrgId],
  profile: (orgId: number) => keyOf(orgId, 'supplier-profile'),
  relationships: (orgId: number, ...of: RelationshipListParams[]) => keyOf(orgId, 'relationships', ...of),
  ownCatalog: (orgId: number) => keyOf(orgId, 'catalog'),
  catalog: (orgId: number, supplierOrgId: number) => keyOf(orgId, 'suppliers', supplierOrgId, 'catalog'),
  /** One list or one order. Without a second argument: all of them. */
  orders: (orgId: number, ...of: (PurchaseOrderListParams | number)[]) => keyOf(orgId, 'purchase-orders', ...of),
  threads: (orgId: number) => keyOf(orgId, 'threads'),
  messages: (orgId: number, threadId: number) => keyOf(orgId, 'threads', threadId, 'messages'),
  analytics: (orgId: number) => keyOf(orgId, 'supplier-analytics'),
};

// `staleTime: 0`: records that the other organization changes too are loaded each time their page opens.

export const useSupplierSearch = (params: SupplierSearchParams, enabled = true) =>
  useGatedQuery({
    queryKey: supplierKeys.search(params),
    queryFn: ({ signal }) => supplierApi.search(params, signal),
    keepWithin: supplierKeys.searches,
    enabled,
  });

export const useSupplierPublic = (supplierOrgId: number, enabled = true) =>
  useGatedQuery({
    queryKey: supplierKeys.public(supplierOrgId),
    queryFn: () => supplierApi.publicDetail(supplierOrgId),
    enabled: supplierOrgId && enabled,
  });

/** Gives null for an organization that is no supplier. */
export const useSupplierProfile = (orgId: number, enabled = true) =>
  useGatedQuery({
    queryKey: supplierKeys.profile(orgId),
    queryFn: () => supplierApi.getProfile(orgId),
    retry: false,
    enabled: orgId && enabled,
  });

export const useRelationships = (orgId: number, params: RelationshipListParams, enabled = true) =>
  useGatedQuery({
    queryKey: supplierKeys.relationships(orgId, params),
    queryFn: () => supplierApi.listRelationships(orgId, params),
    staleTime: 0,
    enabled: orgId && enabled,
  });

export const useOwnCatalog = (orgId: number, enabled = true) =>
  useGatedQuery({
    queryKey: supplierKeys.ownCatalog(orgId),
    queryFn: () => supplierApi.listOwnCatalog(orgId),
    enabled: orgId && enabled,
  });

export const useSupplierCatalog = (orgId: number, supplierOrgId: number, enabled = true) =>
  useGatedQuery({
    queryKey: supplierKeys.catalog(orgId, supplierOrgId),
    queryFn: () => supplierApi.browseSupplierCatalog(orgId, supplierOrgId),
    enabled: orgId && supplierOrgId && enabled,
  });

export const usePurchaseOrders = (orgId: number, params: PurchaseOrderListParams, enabled = true) =>
  useGatedQuery({
    queryKey: supplierKeys.orders(orgId, params),
    queryFn: () => supplierApi.listPurchaseOrders(orgId, params),
    staleTime: 0,
    enabled: orgId && enabled,
  });

export const usePurchaseOrder = (orgId: number, poId: number, enabled = true) =>
  useGatedQuery({
    queryKey: supplierKeys.orders(orgId, poId),
    queryFn: () => supplierApi.getPurchaseOrder(orgId, poId),
    staleTime: 0,
    enabled: orgId && poId && enabled,
  });

export const useSupplierThreads = (orgId: number, enabled = true) =>
  useGatedQuery({
    queryKey: supplierKeys.threads(orgId),
    queryFn: () => supplierApi.listThreads(orgId),
    staleTime: 0,
    enabled: orgId && enabled,
  });

export const useThreadMessages = (orgId: number, threadId: number, enabled = true) =>
  useGatedQuery({
    queryKey: supplierKeys.messages(orgId, threadId),
    queryFn: () => supplierApi.listMessages(orgId, threadId),
    staleTime: 0,
    enabled: orgId && threadId && enabled,
  });

export const useSupplierAnalytics = (orgId: number, enabled = true) =>
  useGatedQuery({
    queryKey: supplierKeys.analytics(orgId),
    queryFn: () => supplierApi.analytics(orgId),
    retry: false,
    staleTime: 0,
    enabled: orgId && enabled,
  });

/** The queries that show a supplier to other organizations. */
const publicPages = (orgId: number) => [supplierKeys.public(orgId), supplierKeys.searches];

const profileChange = (orgId: number) => ({
  patch: (cache: QueryClient, saved: SupplierProfile) =>
    void cache.setQueryData<SupplierProfile | null>(supplierKeys.profile(orgId), saved),
  stale: [supplierKeys.profile(orgId), ...publicPages(orgId)],
});

export const useSaveSupplierProfile = (orgId: number) =>
  useWrite({
    send: ({ create, ...profile }: SupplierProfilePayload) =>
      create ? supplierApi.createProfile(orgId, profile) : supplierApi.updateProfile(orgId, profile),
    ...profileChange(orgId),
  });

export const useRequestVerification = (orgId: number) =>
  useWrite({
    send: (notes: string) => supplierApi.requestVerification(orgId, notes),
    ...profileChange(orgId),
  });

export const useSetBusinessTypes = (orgId: number) =>
  useWrite({
    send: (types: BusinessType[]) => supplierApi.setBusinessTypes(orgId, types),
    stale: [supplierKeys.profile(orgId), ...publicPages(orgId)],
  });

export const useRequestConnection = (orgId: number) =>
  useWrite({
    send: (request: ConnectionRequest) => supplierApi.requestConnection(orgId, request),
    stale: [supplierKeys.relationships(orgId)],
  });

const ANSWERS = {
  accept: supplierApi.acceptRelationship,
  decline: supplierApi.declineRelationship,
  block: supplierApi.blockRelationship,
};

export const useRespondRelationship = (orgId: number) =>
  useWrite({
    send: ({ relationshipId, action }: { relationshipId: number; action: RelationshipAction }) =>
      ANSWERS[action](orgId, relationshipId),
    patch: (cache, _, { relationshipId }) =>
      dropRow(cache, supplierKeys.relationships(orgId, { as: 'customers', status: 'pending' }), relationshipId),
    stale: [supplierKeys.relationships(orgId), supplierKeys.analytics(orgId)],
  });

export const usePublishCatalogItem = (orgId: number) =>
  useWrite({
    send: (item: CatalogItemDraft) => supplierApi.publishCatalogItem(orgId, item),
    stale: [supplierKeys.ownCatalog(orgId)],
  });

/** Orders change too: a line can be received once its item is in the store. */
export const useImportCatalog = (orgId: number) =>
  useWrite({
    send: (items: CatalogImport) => supplierApi.importCatalog(orgId, items),
    stale: [...STALE_AFTER_CATALOGUE_CHANGE, supplierKeys.orders(orgId)],
  });

export const useCreatePurchaseOrder = (orgId: number) =>
  useWrite({
    send: (draft: PurchaseOrderDraft) => supplierApi.createPurchaseOrder(orgId, draft),
    stale: [supplierKeys.orders(orgId)],
  });

/** Shows the change at once, so that the next press starts from the new order. */
const changeOrder = (
  cache: QueryClient,
  orgId: number,
  poId: number,
  change: (order: PurchaseOrder) => PurchaseOrder,
) => void cache.setQueryData<PurchaseOrder>(supplierKeys.orders(orgId, poId), (order) => order && change(order));

export const useUpdatePurchaseOrderStatus = (orgId: number) =>
  useWrite({
    send: ({ poId, status }: { poId: number; status: PurchaseOrderStatus }) =>
      supplierApi.updatePurchaseOrderStatus(orgId, poId, status),
    patch: (cache, _, { poId, status }) => changeOrder(cache, orgId, poId, (order) => ({ ...order, status })),
    stale: [supplierKeys.orders(orgId)],
  });

export const useReceivePurchaseOrder = (orgId: number) =>
  useWrite({
    send: ({ poId, receipts }: { poId: number; receipts: ReceiveReceipt[] }) =>
      supplierApi.receivePurchaseOrder(orgId, poId, receipts),
    patch: (cache, _, { poId, receipts }) =>
      changeOrder(cache, orgId, poId, (order) => ({ ...order, items: withReceived(order.items, receipts) })),
    stale: staleAfterStockChange(),
  });

export const useCreateShipment = (orgId: number) =>
  useWrite({
    send: ({ poId, ...shipment }: PurchaseOrderShipment & { poId: number }) =>
      supplierApi.createShipment(orgId, poId, shipment),
    stale: [supplierKeys.orders(orgId)],
  });

export const useIssueInvoice = (orgId: number) =>
  useWrite({
    send: (poId: number) => supplierApi.issueInvoice(orgId, poId),
    stale: (poId) => [supplierKeys.orders(orgId, poId)],
  });

export const useRateSupplier = (orgId: number) =>
  useWrite({
    send: (rating: SupplierRating) => supplierApi.createRating(orgId, rating),
    stale: ({ supplier_organization_id }) => publicPages(supplier_organization_id),
  });

export const useCreateThread = (orgId: number) =>
  useWrite({
    send: (thread: { relationship_id: number; subject: string }) => supplierApi.createThread(orgId, thread),
    stale: [supplierKeys.threads(orgId)],
  });

export const usePostMessage = (orgId: number, threadId: number) =>
  useWrite({
    send: (body: string) => supplierApi.postMessage(orgId, threadId, body),
    patch: (cache, _, body) => {
      const sent = { id: Date.now(), sender_organization: orgId, body, created_at: new Date().toISOString() };
      changeList<ThreadMessage[]>(cache, supplierKeys.messages(orgId, threadId), (messages) => [...messages, sent]);
    },
    stale: [supplierKeys.messages(orgId, threadId)],
  });
