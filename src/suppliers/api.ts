import { api } from '@/core/requests/api';
import { nullIfNotFound, requireField } from '@/core/requests/api-error';
import type { Path } from '@/core/requests/path-segment';
import { sendAgainOnce } from '@/core/requests/send-again';
import type {
  PurchaseOrder,
  PurchaseOrderDraft,
  PurchaseOrderInvoice,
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
  PublicSupplierProfile,
  RelationshipListParams,
  SupplierAnalytics,
  SupplierCatalogItem,
  SupplierProfile,
  SupplierProfilePayload,
  SupplierRating,
  SupplierRelationship,
  SupplierSearchParams,
  SupplierSearchResult,
  SupplierThread,
  ThreadMessage,
} from '@/records/supplier';

type Id = number;
type Profile = Omit<SupplierProfilePayload, 'create'>;

const at = (orgId: Id, ...rest: (Id | string)[]): Path => ['organizations', orgId, ...rest];
const orderAt = (orgId: Id, poId: Id, ...rest: string[]) => at(orgId, 'purchase-orders', poId, ...rest);
const answer = (action: string) => (orgId: Id, relationshipId: Id) =>
  api.post(at(orgId, 'relationships', relationshipId, action));

/** No alert for a 404: the page itself says that the record is missing. */
const quietIfMissing = { quiet: [404] };

/** Gives null for an organization without a profile, as most are. */
const getProfile = (orgId: Id) =>
  nullIfNotFound(api.get<SupplierProfile | null>(at(orgId, 'supplier-profile'), quietIfMissing));

async function search({ q, type }: SupplierSearchParams = {}, signal?: AbortSignal) {
  const params = { q: q || null, type };
  const found = await api.get<SupplierSearchResult[]>('/suppliers/', { params, signal });
  return found.map((supplier) => ({ ...supplier, id: supplier.organization_id }));
}

export const supplierApi = {
  search,
  publicDetail: (supplierOrgId: Id) => api.get<PublicSupplierProfile>(['suppliers', supplierOrgId], quietIfMissing),

  getProfile,
  createProfile: (orgId: Id, profile: Profile) =>
    requireField('visibility', api.post<SupplierProfile>(at(orgId, 'supplier-profile'), profile)),
  updateProfile: (orgId: Id, profile: Profile) =>
    requireField('visibility', api.patch<SupplierProfile>(at(orgId, 'supplier-profile'), profile)),
  getBusinessTypes: (orgId: Id) => api.get<BusinessType[]>(at(orgId, 'business-types')),
  setBusinessTypes: (orgId: Id, types: BusinessType[]) => api.put(at(orgId, 'business-types'), { types }),
  requestVerification: (orgId: Id, notes: string) =>
    requireField('visibility', api.post<SupplierProfile>(at(orgId, 'verification-request'), { notes })),
  analytics: (orgId: Id) => api.get<SupplierAnalytics>(at(orgId, 'supplier-analytics')),

  listRelationships: (orgId: Id, { as, status }: RelationshipListParams = {}) =>
    api.get<SupplierRelationship[]>(at(orgId, 'relationships'), { params: { as, status } }),
  requestConnection: (orgId: Id, request: ConnectionRequest) => api.post(at(orgId, 'relationships'), request),
  acceptRelationship: answer('accept'),
  declineRelationship: answer('decline'),
  blockRelationship: answer('block'),

  listOwnCatalog: (orgId: Id, isPublished = false) =>
    api.get<SupplierCatalogItem[]>(at(orgId, 'catalog'), { params: { published: isPublished ? 1 : null } }),
  publishCatalogItem: (orgId: Id, item: CatalogItemDraft) => api.post(at(orgId, 'catalog'), item),
  browseSupplierCatalog: (orgId: Id, supplierOrgId: Id) =>
    api.get<SupplierCatalogItem[]>(at(orgId, 'suppliers', supplierOrgId, 'catalog')),
  importCatalog: (orgId: Id, items: CatalogImport) => api.post(at(orgId, 'catalog', 'import'), items),

  async listPurchaseOrders(orgId: Id, { as, status }: PurchaseOrderListParams = {}) {
    const orders = await api.get<PurchaseOrder[]>(at(orgId, 'purchase-orders'), { params: { as, status } });
    return orders.map((order) => ({ ...order, items: order.items ?? [] }));
  },
  getPurchaseOrder: (orgId: Id, poId: Id) => api.get<PurchaseOrder>(orderAt(orgId, poId), quietIfMissing),
  createPurchaseOrder: (orgId: Id, draft: PurchaseOrderDraft) =>
    requireField('id', api.post<PurchaseOrder>(at(orgId, 'purchase-orders'), draft)),
  updatePurchaseOrderStatus: (orgId: Id, poId: Id, status: PurchaseOrderStatus) =>
    api.post(orderAt(orgId, poId, 'status'), { status }),
  createShipment: (orgId: Id, poId: Id, shipment: PurchaseOrderShipment) =>
    api.post<PurchaseOrderShipment>(orderAt(orgId, poId, 'shipments'), shipment),
  /** Each receipt carries its own idempotency key, so a repeated call books nothing twice. */
  receivePurchaseOrder: (orgId: Id, poId: Id, receipts: ReceiveReceipt[]) =>
    sendAgainOnce(() => api.post(orderAt(orgId, poId, 'receive'), { receipts }, { countsOnce: true })),
  issueInvoice: (orgId: Id, poId: Id, due_date?: string) =>
    api.post<PurchaseOrderInvoice>(orderAt(orgId, poId, 'invoices'), due_date ? { due_date } : {}),
  recordInvoicePayment: (orgId: Id, invoiceId: Id, payment: object) =>
    api.post(at(orgId, 'invoices', invoiceId, 'payments'), payment),
  createRating: (orgId: Id, rating: SupplierRating) => api.post(at(orgId, 'ratings'), rating),

  listThreads: (orgId: Id) => api.get<SupplierThread[]>(at(orgId, 'threads')),
  createThread: (orgId: Id, thread: { relationship_id: number; subject: string }) =>
    requireField('id', api.post<SupplierThread>(at(orgId, 'threads'), thread)),
  listMessages: (orgId: Id, threadId: Id) =>
    api.get<ThreadMessage[]>(at(orgId, 'threads', threadId, 'messages'), quietIfMissing),
  postMessage: (orgId: Id, threadId: Id, body: string) =>
    api.post(at(orgId, 'threads', threadId, 'messages'), { body }),
};
