import { type QueryClient, type QueryKey, useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';
import { dropRow, renewListsOf } from '@/core/cache/paged-list';
import { STALE_AFTER_CATALOGUE_CHANGE, staleAfterStockChange } from '@/core/cache/stale-keys';
import { useGatedQuery } from '@/core/query-hooks';
import { useWrite } from '@/old/use-write';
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

const keyOf = (orgId: number, ...rest: unknown[]) => [...orgKeys.detail(orgId), ...rest];

/** Soon enough for an answer, and seldom enough for the list of thirty conversations. */
const ANSWERS_MS = 120_000;

export const supplierKeys = {
  /** What somebody looked for is not kept on the device, unlike the public pages. */
  searches: ['supplier', 'search'],
  search: (params: SupplierSearchParams) => ['supplier', 'search', params],
  public: (supplierOrgId: number) => ['suppliers', supplierOrgId],
  profile: (orgId: number) => keyOf(orgId, 'supplier-profile'),
  relationships: (orgId: number, ...of: RelationshipListParams[]) => keyOf(orgId, 'relationships', ...of),
  ownCatalog: (orgId: number) => keyOf(orgId, 'catalog'),
  catalog: (orgId: number, supplierOrgId: number) => keyOf(orgId, 'suppliers', supplierOrgId, 'catalog'),
  /** Every list of orders and each order, or one of them. */
  orders: (orgId: number, ...of: (PurchaseOrderListParams | number)[]) => keyOf(orgId, 'purchase-orders', ...of),
  threads: (orgId: number) => keyOf(orgId, 'threads'),
  messages: (orgId: number, threadId: number) => keyOf(orgId, 'threads', threadId, 'messages'),
  analytics: (orgId: number) => keyOf(orgId, 'supplier-analytics'),
};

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

/** Null: the organization is no supplier. */
export const useSupplierProfile = (orgId: number, enabled = true) =>
  useGatedQuery({
    queryKey: supplierKeys.profile(orgId),
    queryFn: () => supplierApi.getProfile(orgId),
    enabled: orgId && enabled,
  });

export const useRelationships = (orgId: number, params: RelationshipListParams, enabled = true) =>
  useGatedQuery({
    queryKey: supplierKeys.relationships(orgId, params),
    queryFn: () => supplierApi.listRelationships(orgId, params),
    // The other side asks, and answers.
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
    // The other side may have gone on with any of them.
    staleTime: 0,
    enabled: orgId && enabled,
  });

export const usePurchaseOrder = (orgId: number, poId: number, enabled = true) =>
  useGatedQuery({
    queryKey: supplierKeys.orders(orgId, poId),
    queryFn: async ({ client }) => {
      const order = await supplierApi.getPurchaseOrder(orgId, poId);
      renewListsOf(client, { queryKey: supplierKeys.orders(orgId) }, order);
      return order;
    },
    staleTime: 0,
    enabled: orgId && poId && enabled,
  });

export const useSupplierThreads = (orgId: number, enabled = true, refetchInterval?: number) =>
  useGatedQuery({
    queryKey: supplierKeys.threads(orgId),
    queryFn: () => supplierApi.listThreads(orgId),
    staleTime: 0,
    refetchInterval,
    enabled: orgId && enabled,
  });

/** Asks for what is shown anew whenever this changes. */
function useRenewal(queryKey: QueryKey, sign: unknown) {
  const cache = useQueryClient();
  const known = useRef(sign);
  useEffect(() => {
    if (known.current !== undefined && known.current !== sign) {
      void cache.invalidateQueries({ queryKey, exact: true });
    }
    known.current = sign;
  });
}

export function useThreadMessages(orgId: number, threadId: number, enabled = true) {
  // Whoever waits for an answer sees it come. Not everybody is told of it: the short list of conversations says whether
  // there is one, and only then the long one is loaded.
  const thread = useSupplierThreads(orgId, enabled, ANSWERS_MS).data?.find(({ id }) => id === threadId);
  useRenewal(supplierKeys.messages(orgId, threadId), thread?.updated_at);
  return useGatedQuery({
    queryKey: supplierKeys.messages(orgId, threadId),
    queryFn: () => supplierApi.listMessages(orgId, threadId),
    // Whoever was told of a new message must find it there.
    staleTime: 0,
    enabled: orgId && threadId && enabled,
  });
}

export const useSupplierAnalytics = (orgId: number, enabled = true) =>
  useGatedQuery({
    queryKey: supplierKeys.analytics(orgId),
    queryFn: () => supplierApi.analytics(orgId),
    staleTime: 0,
    enabled: orgId && enabled,
  });

/** Where everybody sees what a supplier tells of itself. */
const publicPages = (orgId: number) => [supplierKeys.public(orgId), supplierKeys.searches];

/** What the reply says stands at once. Without one, nobody knows what was saved. */
const whenProfileIsSaved = (orgId: number) => ({
  patch: (cache: QueryClient, saved: SupplierProfile) =>
    void cache.setQueryData<SupplierProfile | null>(supplierKeys.profile(orgId), saved),
  stale: (_: unknown, saved?: SupplierProfile) => [
    ...(saved ? [] : [supplierKeys.profile(orgId)]),
    ...publicPages(orgId),
  ],
  // A partner may have been quicker.
  doubtful: [supplierKeys.profile(orgId)],
});

export const useSaveSupplierProfile = (orgId: number) =>
  useWrite({
    send: ({ create, ...profile }: SupplierProfilePayload) =>
      create ? supplierApi.createProfile(orgId, profile) : supplierApi.updateProfile(orgId, profile),
    ...whenProfileIsSaved(orgId),
  });

export const useRequestVerification = (orgId: number) =>
  useWrite({
    send: (notes: string) => supplierApi.requestVerification(orgId, notes),
    ...whenProfileIsSaved(orgId),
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
    doubtful: [supplierKeys.relationships(orgId)],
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
    doubtful: [supplierKeys.relationships(orgId)],
  });

export const usePublishCatalogItem = (orgId: number) =>
  useWrite({
    send: (item: CatalogItemDraft) => supplierApi.publishCatalogItem(orgId, item),
    stale: [supplierKeys.ownCatalog(orgId), supplierKeys.analytics(orgId)],
  });

/** Imported goods are what the lines of older orders were waiting for. */
export const useImportCatalog = (orgId: number) =>
  useWrite({
    send: (items: CatalogImport) => supplierApi.importCatalog(orgId, items),
    stale: [...STALE_AFTER_CATALOGUE_CHANGE, supplierKeys.orders(orgId)],
    // Another phone may have imported them.
    doubtful: [supplierKeys.orders(orgId)],
  });

export const useCreatePurchaseOrder = (orgId: number) =>
  useWrite({
    send: (draft: PurchaseOrderDraft) => supplierApi.createPurchaseOrder(orgId, draft),
    stale: [supplierKeys.orders(orgId), orgKeys.insights(orgId)],
  });

/** A refusal says that the other side, or another phone, was quicker. */
const whenOrderMoves = (orgId: number) => ({
  stale: [supplierKeys.orders(orgId), supplierKeys.analytics(orgId), orgKeys.insights(orgId)],
  doubtful: [supplierKeys.orders(orgId)],
});

export const useUpdatePurchaseOrderStatus = (orgId: number) =>
  useWrite({
    send: ({ poId, status }: { poId: number; status: PurchaseOrderStatus }) =>
      supplierApi.updatePurchaseOrderStatus(orgId, poId, status),
    patch: (cache, _, { poId, status }) =>
      void cache.setQueryData<PurchaseOrder>(
        supplierKeys.orders(orgId, poId),
        (order) => order && { ...order, status },
      ),
    ...whenOrderMoves(orgId),
  });

/** Goods arrive: stock has moved, and what the organization spends. */
export const useReceivePurchaseOrder = (orgId: number) =>
  useWrite({
    send: ({ poId, receipts }: { poId: number; receipts: ReceiveReceipt[] }) =>
      supplierApi.receivePurchaseOrder(orgId, poId, receipts),
    stale: staleAfterStockChange(),
    doubtful: [supplierKeys.orders(orgId)],
  });

export const useCreateShipment = (orgId: number) =>
  useWrite({
    send: ({ poId, ...shipment }: PurchaseOrderShipment & { poId: number }) =>
      supplierApi.createShipment(orgId, poId, shipment),
    ...whenOrderMoves(orgId),
  });

export const useIssueInvoice = (orgId: number) =>
  useWrite({
    send: (poId: number) => supplierApi.issueInvoice(orgId, poId),
    ...whenOrderMoves(orgId),
  });

export const useRateSupplier = (orgId: number) =>
  useWrite({
    send: (rating: SupplierRating) => supplierApi.createRating(orgId, rating),
    stale: ({ supplier_organization_id }) => [...publicPages(supplier_organization_id), orgKeys.insights(orgId)],
  });

export const useCreateThread = (orgId: number) =>
  useWrite({
    send: (thread: { relationship_id: number; subject: string }) => supplierApi.createThread(orgId, thread),
    stale: [supplierKeys.threads(orgId)],
  });

/** What was written stands in the conversation at once; what the others wrote meanwhile follows. */
export const usePostMessage = (orgId: number, threadId: number) =>
  useWrite({
    send: (body: string) => supplierApi.postMessage(orgId, threadId, body),
    patch: (cache, sent) =>
      void cache.setQueryData<ThreadMessage[]>(
        supplierKeys.messages(orgId, threadId),
        (known) => known && sent && [...known.filter(({ id }) => id !== sent.id), sent],
      ),
    stale: [supplierKeys.messages(orgId, threadId)],
  });
