import { z } from 'zod';
import type { PurchaseOrderDraft, PurchaseOrderStatus } from '@/records/purchase-order';
import { requireAccess } from '../core/access';
import { json } from '../core/body';
import type { Data } from '../core/data';
import { newestFirst } from '../core/lists';
import { denied, invalid, refusal } from '../core/refusal';
import { type Call, created, get, type MemberCall, post } from '../core/route';
import { notifyLeaders } from '../notifications/notify';
import { logActivity } from '../organizations/activities';
import { variantTitle } from '../products/titles';
import { isOffered, type Offer, offerOf, orderRecord, owedFor, requireConnection } from './records';
import type { PurchaseOrderRow } from './rows';

const list = '/organizations/:organizationId/purchase-orders/';
export const oneOrder = `${list}:purchaseOrderId/` as const;

export type OrderCall = Pick<
  Call<typeof oneOrder, unknown, 'member'>,
  'data' | 'now' | 'user' | 'organization' | 'standing' | 'purchaseOrder'
>;
type Side = 'buyer' | 'supplier';

/** For each status: which side can set it, and from which earlier ones. */
const steps: Record<PurchaseOrderStatus, Partial<Record<Side, PurchaseOrderStatus[]>>> = {
  draft: {},
  submitted: { buyer: ['draft'] },
  approved: { supplier: ['submitted'] },
  preparing: { supplier: ['approved'] },
  dispatched: { supplier: ['preparing'] },
  delivered: { supplier: ['dispatched'] },
  completed: { buyer: ['delivered'] },
  cancelled: { buyer: ['draft', 'submitted'], supplier: ['submitted', 'approved', 'preparing'] },
};
/** The statuses that a buyer can set with the permission to place orders. */
const placingStatuses: PurchaseOrderStatus[] = ['submitted', 'cancelled'];

const sideOf = ({ organization, purchaseOrder }: Pick<OrderCall, 'organization' | 'purchaseOrder'>): Side =>
  purchaseOrder.buyer === organization.id ? 'buyer' : 'supplier';

/** The side of the caller. Only members of the receiving store act for the buyer. */
function actingSide(call: OrderCall): Side {
  const side = sideOf(call);
  if (side === 'buyer' && !call.standing.stores.includes(call.purchaseOrder.store)) throw denied();
  return side;
}

export function requireSide(call: OrderCall, side: Side): void {
  if (actingSide(call) !== side) throw refusal(403, `Only the ${side} can do this.`);
}

/** Changes an order, and tells the other side. */
export function setOrderStatus(call: OrderCall, status: PurchaseOrderStatus): void {
  const { data, organization, purchaseOrder: order, now } = call;
  data.purchaseOrders.update(order.id, { status });
  if (status === 'submitted') order.submitted_at = now;
  const owed = owedFor(data, order);
  for (const invoice of data.invoices.where('order', order.id).filter((row) => row.status === 'open')) {
    data.invoices.update(invoice.id, owed ? { amount: owed.toFixed(2) } : { status: 'cancelled' });
  }
  logActivity(call, 'update', `Order ${order.reference} is ${status}`);
  notifyOtherSide(call, `${organization.name}: order ${order.reference} is ${status}`);
}

export function notifyOtherSide(call: OrderCall, title: string): void {
  const { data, purchaseOrder: order } = call;
  const isToBuyer = sideOf(call) === 'supplier';
  const organization = data.organizations.get(isToBuyer ? order.buyer : order.supplier);
  if (!organization || !order.submitted_at) return;
  notifyLeaders(
    { ...call, organization },
    {
      type: `purchase_order.${order.status}`,
      title,
      body: `For ${data.stores.get(order.store)?.name}.`,
      payload: {
        route: '/org/manager/suppliers/orders/[poId]',
        params: { poId: order.id, ...(isToBuyer && { storeId: order.store }) },
      },
    },
  );
}

/** Refuses items that are no longer offered, and quantities below the minimum order. */
function requireOffered(data: Data, supplier: number, id: number, quantity: number): Offer {
  const item = data.catalogItems.get(id);
  if (item?.organization !== supplier) {
    throw invalid({ items: 'This supplier does not offer one of these products.' });
  }
  const offer = offerOf(data, item);
  const title = variantTitle(offer.goods.product, offer.goods.variant);
  if (!isOffered(data, item)) throw invalid({ items: `${title} is no longer offered. Order without it.` });
  if (quantity < item.moq) throw invalid({ items: `The least you can order of ${title} is ${item.moq}.` });
  return offer;
}

/** Creates a draft. The supplier sees it once it is submitted. */
export function draftOrder(
  call: MemberCall,
  { store_id: store, supplier_organization_id: supplier, items }: PurchaseOrderDraft,
): PurchaseOrderRow {
  const { data, organization, standing, now } = call;
  if (!standing.stores.includes(store)) throw denied();
  requireConnection(call, supplier);
  const lines = items.map(({ catalog_item_id, quantity }) => {
    const { id, supplier_price, goods } = requireOffered(data, supplier, catalog_item_id, quantity);
    const title = variantTitle(goods.product, goods.variant);
    return { catalogItem: id, title, quantity, unit_price: supplier_price };
  });
  if (new Set(lines.map(({ catalogItem }) => catalogItem)).size < lines.length) {
    throw invalid({ items: 'Order each product once.' });
  }
  const order = data.purchaseOrders.insert({
    reference: `PO-${String(data.purchaseOrders.all().length + 1).padStart(4, '0')}`,
    buyer: organization.id,
    supplier,
    store,
    status: 'draft',
    submitted_at: null,
    created_at: now,
  });
  for (const line of lines) data.purchaseOrderLines.insert({ order: order.id, ...line });
  logActivity(call, 'create', `Drafted the order ${order.reference}`, order.store);
  return order;
}

export const orderRoutes = [
  get(list, { access: 'purchase_order.view' }, ({ data, organization, url }) => {
    const [as, status] = [url.searchParams.get('as'), url.searchParams.get('status')];
    const orders = [
      ...(as === 'supplier' ? [] : data.purchaseOrders.where('buyer', organization.id)),
      ...(as === 'buyer'
        ? []
        : data.purchaseOrders.where('supplier', organization.id).filter((row) => row.submitted_at)),
    ];
    return newestFirst(orders)
      .filter((order) => !status || order.status === status)
      .map((order) => orderRecord(data, order));
  }),

  post(
    list,
    {
      access: 'purchase_order.create',
      body: json({
        store_id: z.number(),
        supplier_organization_id: z.number(),
        items: z
          .array(z.strictObject({ catalog_item_id: z.number(), quantity: z.int().positive() }))
          .min(1, 'is required'),
      }),
    },
    (call) => created(draftOrder(call, call.body)),
  ),

  get(oneOrder, { access: 'purchase_order.view' }, ({ data, purchaseOrder }) => orderRecord(data, purchaseOrder)),

  post(
    `${oneOrder}status/`,
    {
      access: ['purchase_order.create', 'purchase_order.manage'],
      body: json({ status: z.enum(Object.keys(steps) as [PurchaseOrderStatus]) }),
    },
    (call) => {
      const { data, standing, purchaseOrder: order, body } = call;
      const side = actingSide(call);
      const from = steps[body.status][side];
      if (!from) throw refusal(403, `The ${side} can’t change an order to ${body.status}.`);
      const isPlacing = side === 'buyer' && placingStatuses.includes(body.status);
      if (!isPlacing) requireAccess('purchase_order.manage', standing);
      // A retry after a lost answer succeeds.
      if (order.status === body.status) return;
      if (!from.includes(order.status)) {
        throw refusal(400, `This order is ${order.status}, so it can’t become ${body.status}.`);
      }
      if (body.status === 'submitted') {
        requireConnection(call, order.supplier);
        for (const { catalogItem, quantity } of data.purchaseOrderLines.where('order', order.id)) {
          requireOffered(data, order.supplier, catalogItem, quantity);
        }
      }
      setOrderStatus(call, body.status);
    },
  ),
];
