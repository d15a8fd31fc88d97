import { z } from 'zod';
import { json } from '../core/body';
import type { Data } from '../core/data';
import { roundMoney } from '../core/money';
import { denied, invalid, refusal } from '../core/refusal';
import { get, type MemberCall, post } from '../core/route';
import { keepOnShelf } from '../inventory/booking';
import { logActivity } from '../organizations/activities';
import { copyVariant } from '../products/add';
import { names, productOf } from '../products/records';
import type { ProductRow } from '../products/rows';
import type { StoreRow } from '../stores/rows';
import {
  importableBy,
  importedVariant,
  isOffered,
  type Offer,
  offerOf,
  offerRecord,
  requireConnection,
} from './records';

const list = '/organizations/:organizationId/catalog/';
const price = z.string().regex(/^\d+(\.\d+)?$/, 'must be a price');
const atLeastOne = z.int('must be a whole number').min(1, 'must be greater than zero');

/** The buyer's product for the variants of a supplier's product: the one of earlier imports, else a copy. */
function productFor(data: Data, original: ProductRow, store: StoreRow, now: string): ProductRow {
  for (const { variant } of data.catalogImports
    .where('store', store.id)
    .filter((row) => row.original === original.id)) {
    const known = data.products.get(data.variants.get(variant)?.product);
    if (known && !known.archived_at) return known;
  }
  const { id: _, ...values } = structuredClone(original);
  const category = store.categories.includes(original.category) ? original.category : '';
  return data.products.insert({ ...values, home: store.id, category, created_at: now, archived_at: null });
}

/** Adds a supplier's item to the buyer's store, without stock. */
export function importItem(
  { data, now }: Pick<MemberCall, 'data' | 'now'>,
  { id, supplier_price, goods }: Offer,
  store: StoreRow,
  markup: number,
): void {
  if (importedVariant(data, id, store.id)) return;
  const cost = Number(supplier_price);
  const final = roundMoney(cost * (1 + markup / 100));
  const product = productFor(data, goods.product, store, now);
  const price = { cost, initial: final, final };
  const variant = copyVariant(data, product, goods.variant, { archived_at: null, price });
  keepOnShelf(data, store.id, variant.id);
  data.catalogImports.insert({ catalogItem: id, store: store.id, variant: variant.id, original: goods.product.id });
}

export const catalogueRoutes = [
  get(list, { access: 'supplier.view' }, ({ data, organization, url }) =>
    data.catalogItems
      .where('organization', organization.id)
      .map((item) => ({ ...offerRecord(offerOf(data, item)), is_published: isOffered(data, item) }))
      .filter(({ is_published }) => is_published || url.searchParams.get('published') !== '1'),
  ),

  /** Publishing a variant again changes its terms. */
  post(
    list,
    {
      access: 'supplier.manage',
      body: json({ variant_id: z.number(), supplier_price: price, moq: atLeastOne, is_published: z.boolean() }),
    },
    (call) => {
      const { data, organization, body } = call;
      const { variant_id, ...terms } = body;
      const variant = data.variants.get(variant_id);
      const home = variant && data.stores.get(productOf(data, variant).home);
      if (!variant || home?.organization !== organization.id)
        throw invalid({ variant_id: 'There is no such variant.' });
      if (Number(terms.supplier_price) <= 0) throw invalid({ supplier_price: 'Enter a wholesale price.' });
      const known = data.catalogItems.where('variant', variant.id)[0];
      if (known) data.catalogItems.update(known.id, terms);
      else data.catalogItems.insert({ organization: organization.id, variant: variant.id, ...terms });
      // Drafts follow the supplier's price until they are submitted.
      for (const line of data.purchaseOrderLines.where('catalogItem', known?.id ?? 0)) {
        const isDraft = data.purchaseOrders.get(line.order)?.status === 'draft';
        if (isDraft) data.purchaseOrderLines.update(line.id, { unit_price: terms.supplier_price });
      }
      logActivity(call, 'update', `Offered ${names(productOf(data, variant), variant).title} wholesale`, home.id);
    },
  ),

  get(
    '/organizations/:organizationId/suppliers/:supplier/catalog/',
    { access: 'supplier.view' },
    ({ data, organization, params }) =>
      [...importableBy(data, organization.id).values()]
        .filter((offer) => offer.organization === Number(params.supplier))
        .map(offerRecord),
  ),

  post(
    `${list}import/`,
    {
      access: 'product.create',
      body: json({
        store_id: z.number(),
        catalog_item_ids: z.array(z.number()).min(1, 'is required'),
        markup_percent: z.number().min(0, 'must be zero or more'),
      }),
    },
    (call) => {
      const { data, organization, standing, body } = call;
      const store = data.stores.get(body.store_id);
      if (!store || !standing.stores.includes(store.id)) throw denied();
      const importable = importableBy(data, organization.id);
      const offers = body.catalog_item_ids.map((id) => {
        const offer = importable.get(id);
        if (!offer) throw refusal(400, 'One of these products is no longer offered.');
        if (offer.is_published) requireConnection(call, offer.organization);
        return offer;
      });
      const known = offers.filter(({ id }) => importedVariant(data, id, store.id));
      if (known.length) {
        const titles = known.map(({ goods }) => names(goods.product, goods.variant).title).join(', ');
        throw refusal(400, `${store.name} has this already: ${titles}. Leave it out, and change its price there.`);
      }
      for (const offer of offers) importItem(call, offer, store, body.markup_percent);
      logActivity(call, 'create', `Imported ${offers.length} from a supplier`, store.id);
    },
  ),
];
