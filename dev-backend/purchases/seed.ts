import type { PurchaseOrderStatus } from '@/records/purchase-order';
import type { Seeding } from '../core/feature';
import { variantTitle } from '../products/titles';
import type { StoreRow } from '../stores/rows';
import { importItem } from './catalogue';
import { receiveLine } from './receiving';
import { importedVariant, offerOf } from './records';

/** The cheaper an item, the higher its minimum order. */
const leastOf = (price: number) => (price < 2_000 ? 24 : price < 10_000 ? 6 : 1);

/** A product, the units ordered of each variant, and the units received. */
type Wanted = [title: string, quantity: number, received?: number];

/** A wholesaler's goods, and what Acme Stores has ordered there. */
export function seedPurchases({ data, people, places, daysAgo }: Seeding): void {
  const { main, mainStore, annex, supplier, depot } = places;

  for (const { variant } of data.shelves.where('store', depot.id)) {
    const price = data.variants.get(variant)?.price.final ?? 0;
    data.catalogItems.insert({
      organization: supplier.id,
      variant,
      supplier_price: price.toFixed(2),
      moq: leastOf(price),
      is_published: true,
    });
  }
  const [unpublished] = data.catalogItems.where('organization', supplier.id).slice(-1);
  if (unpublished) unpublished.is_published = false;

  const itemsOf = (title: string) =>
    data.catalogItems
      .where('organization', supplier.id)
      .map((item) => offerOf(data, item))
      .filter(({ goods }) => goods.product.title === title);

  function order(days: number, status: PurchaseOrderStatus, store: StoreRow, goods: Wanted[]): void {
    const row = data.purchaseOrders.insert({
      reference: `PO-${String(data.purchaseOrders.all().length + 1).padStart(4, '0')}`,
      buyer: main.id,
      supplier: supplier.id,
      store: store.id,
      status,
      submitted_at: status === 'draft' ? null : daysAgo(days),
      created_at: daysAgo(days),
    });
    for (const [title, quantity, received = 0] of goods) {
      for (const item of itemsOf(title)) {
        const line = data.purchaseOrderLines.insert({
          order: row.id,
          catalogItem: item.id,
          title: variantTitle(item.goods.product, item.goods.variant),
          quantity,
          unit_price: item.supplier_price,
        });
        if (!received) continue;
        const arrived = daysAgo(days - 4);
        importItem({ data, now: arrived }, item, store, 35);
        receiveLine(
          { data, now: arrived, user: people.owner, purchaseOrder: row },
          { line, quantity: received, key: `seed:${line.id}` },
        );
      }
    }
  }

  order(90, 'completed', mainStore, [
    ['Enamel basin', 12, 12],
    ['Vacuum flask', 12, 12],
  ]);
  order(55, 'cancelled', annex, [['Guinea brocade', 8]]);
  order(40, 'completed', annex, [['Wax print roll', 10, 10]]);
  order(12, 'delivered', mainStore, [
    ['Enamel basin', 24, 18],
    ['Melamine plate', 48],
  ]);
  order(6, 'dispatched', mainStore, [
    ['Vacuum flask', 24],
    ['Enamel basin', 12],
    ['Aluminium pot set', 4],
  ]);
  order(5, 'dispatched', annex, [['Wax print roll', 15]]);
  order(3, 'preparing', annex, [['Guinea brocade', 6]]);
  order(2, 'approved', mainStore, [['Vacuum flask', 36]]);
  order(1, 'submitted', mainStore, [
    ['Melamine plate', 96],
    ['Aluminium pot set', 6],
  ]);
  order(0, 'draft', mainStore, [['Enamel basin', 30]]);

  // The annex runs out of wax prints: even the ordered ones leave it below its threshold.
  for (const item of itemsOf('Wax print roll')) {
    const [shelf] = data.shelves.where('variant', importedVariant(data, item.id, annex.id)?.id ?? 0);
    if (shelf) shelf.low_stock_threshold = 16;
  }
}
