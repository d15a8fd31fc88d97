import { z } from 'zod';
import type { AIWorkflowDraft } from '@/records/assistant';
import { grants } from '../core/access';
import { json } from '../core/body';
import type { Data } from '../core/data';
import { dayMs } from '../core/days';
import { denied, refusal } from '../core/refusal';
import { get, type MemberCall, post } from '../core/route';
import { scopeOf } from '../insights/scope';
import { draftOrder } from '../purchases/orders';
import { isConnected, isOffered, requireSupplier } from '../purchases/records';
import type { CatalogItemRow } from '../purchases/rows';
import { wantedGoods } from './restock';
import type { AIWorkflowRow } from './rows';

const list = '/organizations/:organizationId/ai/workflows/';
const oneWorkflow = `${list}:workflowId/` as const;

function workflowRecord(data: Data, { id, items, status, order }: AIWorkflowRow): AIWorkflowDraft {
  const action_type = 'restock_order';
  const reference = data.purchaseOrders.get(order)?.reference;
  return { id, action_type, payload_json: { items }, status, ...(reference && { result_json: { reference } }) };
}

/** What suppliers of the business sell of a variant that one of its stores keeps. */
const offersOf = (data: Data, buyer: number, store: number, variant: number): CatalogItemRow[] =>
  data.catalogImports
    .where('variant', variant)
    .filter((row) => row.store === store)
    .flatMap(({ catalogItem }) => data.catalogItems.get(catalogItem) ?? [])
    .filter((item) => isOffered(data, item) && isConnected(data, buyer, item.organization));

/**
 * Brings what the assistant proposes up to date: for each store one order, of goods that run out and that a supplier
 * sells. What somebody has said no to rests for a month.
 */
export function proposeOrders({ data, organization, standing, now }: MemberCall): void {
  const recently = new Date(Date.parse(now) - 30 * dayMs).toISOString();
  for (const store of standing.stores) {
    const known = data.aiWorkflows.where('store', store);
    const resting = known.filter(({ status, decided_at }) => status === 'rejected' && (decided_at ?? '') > recently);
    const unwanted = resting.flatMap(({ items }) => items.map(({ variant_id }) => variant_id));
    const items = wantedGoods(data, scopeOf({ organization, standing, now }, { store_id: store }))
      .filter(({ variant, quantity }) => quantity > 0 && !unwanted.includes(variant))
      .filter(({ variant }) => offersOf(data, organization.id, store, variant).length)
      .map(({ variant, title, left, quantity }) => ({ variant_id: variant, title, available_qty: left, quantity }));
    const open = known.find(({ status }) => status === 'proposed');
    if (open && !items.length) data.aiWorkflows.remove(open.id);
    else if (open) open.items = items;
    else if (items.length) data.aiWorkflows.insert({ store, items, status: 'proposed', order: null, decided_at: null });
  }
}

/** Drafts come from figures of the stock, and end as orders: both have to be the caller's business. */
export const handlesDrafts = ({ standing }: Pick<MemberCall, 'standing'>): boolean =>
  ['insights.view', 'insights.operations', 'purchase_order.create'].every((right) => grants(standing, right));

function requireHandling(call: Pick<MemberCall, 'standing'>): void {
  if (!handlesDrafts(call)) throw denied();
}

export const workflowRoutes = [
  get(list, { access: 'ai.chat' }, (call) => {
    requireHandling(call);
    proposeOrders(call);
    const status = call.url.searchParams.get('status');
    return call.data.aiWorkflows
      .filter((row) => call.standing.stores.includes(row.store) && (!status || row.status === status))
      .map((row) => workflowRecord(call.data, row));
  }),

  /** Makes the order once, however often it is asked for. */
  post(
    `${oneWorkflow}accept/`,
    { access: 'ai.chat', body: json({ supplier_org_id: z.int().nullable().optional() }) },
    (call) => {
      requireHandling(call);
      const { data, organization, workflow, body, now } = call;
      const supplier = body.supplier_org_id;
      if (workflow.status === 'rejected') throw refusal(400, 'This draft was rejected.');
      if (!supplier) throw refusal(400, 'Say from which supplier to order.');
      const order = data.purchaseOrders.get(workflow.order);
      if (order && order.supplier !== supplier)
        throw refusal(400, `This draft has become order ${order.reference}, from another supplier.`);
      if (workflow.status === 'proposed') {
        requireSupplier(call, supplier);
        const items = workflow.items.flatMap(({ variant_id, quantity }) => {
          const offers = offersOf(data, organization.id, workflow.store, variant_id);
          const item = offers.find((offer) => offer.organization === supplier);
          return item ? [{ catalog_item_id: item.id, quantity: Math.max(quantity, item.moq) }] : [];
        });
        if (!items.length) throw refusal(400, 'This supplier sells none of these goods.');
        workflow.order = draftOrder(call, { store_id: workflow.store, supplier_organization_id: supplier, items }).id;
        Object.assign(workflow, { status: 'accepted', decided_at: now });
      }
      return workflowRecord(data, workflow);
    },
  ),

  post(`${oneWorkflow}reject/`, { access: 'ai.chat', body: json({}) }, (call) => {
    requireHandling(call);
    const { workflow, now } = call;
    if (workflow.status === 'accepted') throw refusal(400, 'This draft has become an order.');
    Object.assign(workflow, { status: 'rejected', decided_at: now });
  }),
];
