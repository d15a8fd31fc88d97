import type { PurchaseOrder } from '@/records/purchase-order';
import type { SupplierCatalogItem } from '@/records/supplier';
import type { Data } from '../core/data';
import { sum } from '../core/money';
import { refusal } from '../core/refusal';
import type { MemberCall } from '../core/route';
import { productOf } from '../products/records';
import type { VariantRow } from '../products/rows';
import { shortTitle } from '../products/titles';
import { brief } from '../suppliers/partners';
import type { CatalogItemRow, PurchaseOrderLineRow, PurchaseOrderRow } from './rows';

/** What a supplier offers and still sells. */
export function isOffered(data: Data, { variant, is_published }: CatalogItemRow): boolean {
  const row = data.variants.get(variant);
  return is_published && row !== undefined && !row.archived_at && !productOf(data, row).archived_at;
}

/** What a buyer can import: also what was taken back since they have ordered it, or its goods could never be received. */
export const isImportable = (data: Data, buyer: number, item: CatalogItemRow): boolean =>
  isOffered(data, item) ||
  (data.variants.get(item.variant) !== undefined &&
    data.purchaseOrderLines.where('catalogItem', item.id).some(({ order }) => {
      const row = data.purchaseOrders.get(order);
      return row?.buyer === buyer && ['approved', 'preparing', 'dispatched', 'delivered'].includes(row.status);
    }));

export function itemTitles(data: Data, { variant }: CatalogItemRow) {
  const row = data.variants.get(variant);
  const product = row && productOf(data, row);
  return { product_title: product?.title ?? '', variant_label: product ? shortTitle(product, row) : '' };
}

export function itemRecord(data: Data, item: CatalogItemRow): SupplierCatalogItem {
  const { id, supplier_price, moq, is_published } = item;
  return { id, ...itemTitles(data, item), supplier_price, moq, is_published };
}

export const isConnected = (data: Data, buyer: number, supplier: number) =>
  data.relationships
    .where('buyer', buyer)
    .some((relationship) => relationship.supplier === supplier && relationship.status === 'accepted');

/** Prices are in the supplier's currency, and a business keeps its books in its own. */
export function requireSupplier({ data, organization }: Pick<MemberCall, 'data' | 'organization'>, id: number): void {
  const supplier = data.organizations.get(id);
  if (!supplier || !isConnected(data, organization.id, id)) {
    throw refusal(400, 'You can only buy from suppliers who have accepted your connection request.');
  }
  if (supplier.currency !== organization.currency) {
    throw refusal(400, `${supplier.name} sells in ${supplier.currency}, and you buy in ${organization.currency}.`);
  }
}

/** What a supplier's item has become in a buyer's store. */
export function importedVariant(data: Data, catalogItem: number, store: number): VariantRow | undefined {
  // What was deleted there since can be imported anew.
  const imports = data.catalogImports.where('catalogItem', catalogItem).filter((row) => row.store === store);
  return imports.flatMap(({ variant }) => data.variants.get(variant) ?? [])[0];
}

export const receivedOf = (data: Data, line: PurchaseOrderLineRow) =>
  sum(data.purchaseReceipts.where('line', line.id), ({ quantity }) => quantity);

export function orderRecord(data: Data, order: PurchaseOrderRow): PurchaseOrder {
  return {
    id: order.id,
    reference: order.reference,
    status: order.status,
    buyer: brief(data, order.buyer),
    supplier: brief(data, order.supplier),
    store_name: data.stores.get(order.store)?.name ?? '',
    items: data.purchaseOrderLines.where('order', order.id).map((line) => ({
      id: line.id,
      title: line.title,
      quantity: line.quantity,
      quantity_received: receivedOf(data, line),
      unit_price: line.unit_price,
      retailer_variant: importedVariant(data, line.catalogItem, order.store)?.id ?? null,
    })),
  };
}
