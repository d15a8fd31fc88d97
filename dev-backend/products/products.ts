import { z } from 'zod';
import type { ArchivedProduct, ArchivedProductDetails } from '@/records/product';
import { filled, form, part } from '../core/body';
import { page } from '../core/lists';
import { invalid, refusal } from '../core/refusal';
import { created, del, get, type MemberCall, patch, post } from '../core/route';
import { keepOnShelf } from '../inventory/booking';
import { inventoryOf } from '../inventory/stock';
import { saveFile } from '../media/files';
import { logActivity } from '../organizations/activities';
import { categoryLabel } from '../stores/categories';
import type { StoreRow } from '../stores/rows';
import { copyVariant, newVariant, removeForGood } from './add';
import {
  names,
  productDetails,
  productListRecord,
  productRecord,
  productsOf,
  requireAllStores,
  storesOfProduct,
} from './records';
import { attributes, type ProductRow } from './rows';

const productForm = {
  title: filled,
  category: z.string(),
  image: part.file.optional(),
  price_type: z.enum(['fixed', 'variable']),
  has_expiry: part.flag,
  has_barcode: part.flag,
  warranty_days: part.number.optional(),
  use_price_calculator: part.flag,
  price_calculator: part.json(z.object({ initial: z.number().min(0), final: z.number().min(0) })),
  /** An empty list keeps the stored attributes. */
  attributes: part.list(z.enum(attributes)),
};
/** The app sends them with each product. */
const ownIds = ['id', 'store'];

function requireCategory(store: StoreRow, category: string | undefined): void {
  if (category && !store.categories.includes(category)) {
    throw invalid({ category: `${store.name} does not sell this category.` });
  }
}

function archivedRecord({ id, title, archived_at, archive_reason }: ProductRow, variants: number): ArchivedProduct {
  return { id, title, variants_count: variants, archived_at: archived_at ?? '', archive_reason };
}

/** Clears the values of removed attributes in all variants of the product. */
function dropValues({ data }: Pick<MemberCall, 'data'>, product: ProductRow): void {
  for (const variant of data.variants.where('product', product.id)) {
    for (const attribute of attributes) {
      if (!product.attributes.includes(attribute)) Object.assign(variant, { [attribute]: newVariant[attribute] });
    }
  }
}

export const productRoutes = [
  get('/stores/:storeId/products/', { access: 'product.view' }, ({ data, store, url }) =>
    page(url, productsOf(data, store.id), (product) => productListRecord(data, store.id, product)),
  ),

  post('/stores/:storeId/products/', { access: 'product.create', body: form(productForm, ownIds) }, async (call) => {
    const { data, store, now, body } = call;
    const { image, warranty_days = 0, ...values } = body;
    requireCategory(store, values.category);
    const product = data.products.insert({
      ...values,
      home: store.id,
      image: image ? await saveFile(data, 'products', image) : null,
      warranty_days,
      created_at: now,
      archived_at: null,
      archive_reason: '',
    });
    logActivity(call, 'create', `Added the product ${product.title}`, store.id);
    return created(productRecord(product));
  }),

  get('/stores/:storeId/products/archives/', { access: 'product.view' }, ({ data, store }) =>
    data.products
      .filter((product) => product.archived_at !== null && storesOfProduct(product, data).includes(store.id))
      .sort((a, b) => ((a.archived_at ?? '') < (b.archived_at ?? '') ? 1 : -1))
      .map((product) => archivedRecord(product, data.variants.where('product', product.id).length)),
  ),

  get('/stores/:storeId/products/:productId/', { access: 'product.view' }, ({ product }) => productRecord(product)),

  patch(
    '/stores/:storeId/products/:productId/',
    { access: 'product.update', body: form(z.object(productForm).partial().shape, ownIds) },
    async (call) => {
      const { data, store, product, body } = call;
      const { image, attributes: wanted, ...values } = body;
      // A product from another store may have a category that this store lacks.
      if (values.category !== product.category) requireCategory(store, values.category);
      data.products.update(product.id, values);
      if (image) data.products.update(product.id, { image: await saveFile(data, 'products', image) });
      if (wanted?.length) data.products.update(product.id, { attributes: wanted });
      dropValues(call, product);
      logActivity(call, 'update', `Changed the product ${product.title}`, store.id);
      return productRecord(product);
    },
  ),

  del('/stores/:storeId/products/:productId/', { access: 'product.delete' }, (call) => {
    requireAllStores(call, storesOfProduct(call.product, call.data));
    call.data.products.update(call.product.id, { archived_at: call.now });
    logActivity(call, 'delete', `Archived the product ${call.product.title}`, call.store.id);
  }),

  get('/stores/:storeId/products/:productId/details/', { access: 'product.view' }, ({ data, store, product }) =>
    productDetails(data, store.id, product),
  ),

  post('/stores/:storeId/products/:productId/duplicate/', { access: 'product.create' }, (call) => {
    const { data, store, product, now } = call;
    const { id: _, ...values } = structuredClone(product);
    const copy = data.products.insert({ ...values, home: store.id, title: `${product.title} (copy)`, created_at: now });
    for (const variant of data.variants.where('product', product.id)) {
      if (!variant.archived_at) keepOnShelf(data, store.id, copyVariant(data, copy, variant).id);
    }
    logActivity(call, 'create', `Copied the product ${product.title}`, store.id);
  }),

  post('/stores/:storeId/products/:productId/hard-delete/', { access: 'product.delete' }, (call) => {
    const { data, store, product } = call;
    requireAllStores(call, storesOfProduct(product, data));
    removeForGood(data, data.variants.where('product', product.id));
    data.products.remove(product.id);
    logActivity(call, 'delete', `Deleted the product ${product.title}`, store.id);
  }),

  get(
    '/stores/:storeId/products/:productId/archive-detail/',
    { access: 'product.view' },
    ({ data, store, product }): ArchivedProductDetails => {
      const variants = data.variants.where('product', product.id).filter((variant) => !variant.archived_at);
      const { category, price_type, has_barcode, has_expiry, attributes: own } = product;
      return {
        ...archivedRecord(product, variants.length),
        store: store.id,
        store_name: store.name,
        category,
        category_name: categoryLabel(category),
        price_type,
        has_barcode,
        has_expiry,
        attributes: own,
        variants: variants.map((variant) => {
          const { title, label } = names(product, variant);
          return { id: variant.id, title, label, quantity: inventoryOf(data, store.id, variant.id).quantity };
        }),
      };
    },
  ),

  post('/stores/:storeId/products/:productId/restore/', { access: 'product.delete' }, (call) => {
    const { data, store, product } = call;
    if (!product.archived_at) throw refusal(400, 'This product is not in the archives.');
    requireAllStores(call, storesOfProduct(product, data));
    data.products.update(product.id, { archived_at: null, archive_reason: '' });
    logActivity(call, 'update', `Restored the product ${product.title}`, store.id);
  }),
];
