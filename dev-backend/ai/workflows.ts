import { z } from 'zod';
import type { AIWorkflowDraft } from '@/records/assistant';
import { json } from '../core/body';
import type { Data } from '../core/data';
import { refusal } from '../core/refusal';
import { get, type MemberCall, post } from '../core/route';
import { inventoryOf } from '../inventory/stock';
import { lowStock, names } from '../products/records';
import { draftOrder } from '../purchases/orders';
import { isOffered } from '../purchases/records';
import type { AIWorkflowRow } from './rows';

const list = '/organizations/:organizationId/ai/workflows/';
const oneWorkflow = `${list}:workflowId/` as const;

function workflowRecord(data: Data, { id, items, status, order }: AIWorkflowRow): AIWorkflowDraft {
  const reference = data.purchaseOrders.get(order)?.reference;
  return {
    id,
    action_type: 'restock_order',
    payload_json: { items },
    status,
    ...(reference && { result_json: { reference } }),
  };
}

/** The suppliers' offers of a variant in this store. */
const offersOf = (data: Data, store: number, variant: number) =>
  data.catalogImports
    .where('variant', variant)
    .filter((row) => row.store === store)
    .flatMap(({ catalogItem }) => data.catalogItems.get(catalogItem) ?? [])
    .filter((item) => isOffered(data, item));

/** Proposes one order to each store, of goods that are low on stock and that a supplier offers. */
function proposeOrders({ data, standing }: Pick<MemberCall, 'data' | 'standing'>): void {
  for (const store of standing.stores) {
    if (data.aiWorkflows.where('store', store).length) continue;
    const items = lowStock(data, [store])
      .filter(({ variant }) => offersOf(data, store, variant.id).length)
      .map(({ product, variant }) => {
        const { available_qty, low_stock_threshold } = inventoryOf(data, store, variant.id);
        const quantity = Math.max(1, 2 * low_stock_threshold - available_qty);
        return { variant_id: variant.id, title: names(product, variant).label, quantity };
      });
    if (items.length) data.aiWorkflows.insert({ store, items, status: 'proposed', order: null });
  }
}

export const workflowRoutes = [
  get(list, { access: 'ai.chat' }, (call) => {
    proposeOrders(call);
    return call.data.aiWorkflows
      .filter(({ store, status }) => call.standing.stores.includes(store) && status === 'proposed')
      .map((row) => workflowRecord(call.data, row));
  }),

  post(
    `${oneWorkflow}accept/`,
    { access: 'ai.chat', body: json({ supplier_org_id: z.int().nullable().optional() }) },
    (call) => {
      const { data, workflow, body } = call;
      const supplier = body.supplier_org_id;
      if (workflow.status !== 'proposed') throw refusal(400, `This draft was ${workflow.status}.`);
      if (!supplier) throw refusal(400, 'Say from which supplier to order.');
      const items = workflow.items.flatMap(({ variant_id, quantity }) => {
        const item = offersOf(data, workflow.store, variant_id).find((offer) => offer.organization === supplier);
        return item ? [{ catalog_item_id: item.id, quantity: Math.max(quantity, item.moq) }] : [];
      });
      if (!items.length) throw refusal(400, 'This supplier sells none of these goods.');
      const order = draftOrder(call, { store_id: workflow.store, supplier_organization_id: supplier, items });
      return workflowRecord(data, data.aiWorkflows.update(workflow.id, { status: 'accepted', order: order.id }));
    },
  ),

  post(`${oneWorkflow}reject/`, { access: 'ai.chat', body: json({}) }, ({ data, workflow }) => {
    if (workflow.status === 'accepted') throw refusal(400, 'This draft has become an order.');
    data.aiWorkflows.update(workflow.id, { status: 'rejected' });
  }),
];
