import { z } from 'zod';
import { json } from '../core/body';
import { cents } from '../core/money';
import { denied, invalid, refusal } from '../core/refusal';
import { get, type MemberCall, post } from '../core/route';
import { keepOnShelf } from '../inventory/booking';
import { logActivity } from '../organizations/activities';
import { copyVariant } from '../products/add';
import { names, productOf } from '../products/records';
import type { ProductRow } from '../products/rows';
import type { StoreRow } from '../stores/rows';
import { importedVariant, isConnected, isImportable, isOffered, itemRecord, requireSupplier } from './records';
import type { CatalogItemRow } from './rows';

const list = '/organizations/:organizationId/catalog/';
const price = z.string().regex(/^\d+(\.\d+)?$/, 'must be a price');
const atLeastOne = z.int('must be a whole number').min(1, 'must be greater than zero');

/** The buyer's own product for what the supplier sells under one name: its variants come in one by one. */
function productFor(data: MemberCall['data'], original: ProductRow, store: StoreRow, now: string): ProductRow {
  const [known] = data.catalogImports.where('store', store.id).flatMap(({ catalogItem, variant }) => {
    const sibling = data.variants.get(data.catalogItems.get(catalogItem)?.variant);
    const product = data.products.get(data.variants.get(variant)?.product);
    return product && !product.archived_at && sibling?.product === original.id ? [product] : [];
  });
  if (known) return known;
  const { id: _, ...values } = structuredClone(original);
  const category = store.categories.includes(original.category) ? original.category : '';
  return data.products.insert({ ...values, home: store.id, category, created_at: now, archived_at: null });
}

/** Puts a supplier's item on the buyer's shelf, with nothing of it there yet. What is there already stays as it is. */
export function importItem(
  { data, now }: Pick<MemberCall, 'data' | 'now'>,
  item: CatalogItemRow,
  store: StoreRow,
  markup: number,
): void {
  const variant = data.variants.get(item.variant);
  if (!variant || importedVariant(data, item.id, store.id)) return;
  const product = productFor(data, productOf(data, variant), store, now);
  const cost = Number(item.supplier_price);
  const final = cents(cost * (1 + markup / 100));
  const copy = copyVariant(data, product, variant, { archived_at: null, price: { cost, initial: final, final } });
  keepOnShelf(data, store.id, copy.id);
  data.catalogImports.insert({ catalogItem: item.id, store: store.id, variant: copy.id });
}

export const catalogueRoutes = [
  get(list, { access: 'supplier.view' }, ({ data, organization, url }) =>
    data.catalogItems
      .where('organization', organization.id)
      .filter(({ is_published }) => is_published || url.searchParams.get('published') !== '1')
      .filter(({ variant }) => data.variants.get(variant))
      .map((item) => itemRecord(data, item)),
  ),

  /** Offering a variant once more changes its price. */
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
      logActivity(call, 'update', `Offered ${names(productOf(data, variant), variant).title} wholesale`, home.id);
    },
  ),

  get('/organizations/:organizationId/suppliers/:supplier/catalog/', { access: 'supplier.view' }, (call) => {
    const { data, organization, params } = call;
    const supplier = Number(params.supplier);
    if (!isConnected(data, organization.id, supplier)) return [];
    return data.catalogItems
      .where('organization', supplier)
      .filter((item) => isImportable(data, organization.id, item))
      .map((item) => ({ ...itemRecord(data, item), is_published: isOffered(data, item) }));
  }),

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
      const items = body.catalog_item_ids.map((id) => {
        const item = data.catalogItems.get(id);
        if (!item || !isImportable(data, organization.id, item))
          throw refusal(400, 'One of these products is no longer offered.');
        requireSupplier(call, item.organization);
        const known = importedVariant(data, id, store.id);
        if (known && (known.archived_at || productOf(data, known).archived_at)) {
          throw refusal(400, `${names(productOf(data, known), known).title} is in your archives. Restore it first.`);
        }
        return item;
      });
      for (const item of items) importItem(call, item, store, body.markup_percent);
      logActivity(call, 'create', `Imported ${items.length} from a supplier`, store.id);
    },
  ),
];
