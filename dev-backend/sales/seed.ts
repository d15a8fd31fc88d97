import type { SaleRecord } from '@/records/sale';
import { dayMs } from '../core/days';
import type { Seeding } from '../core/feature';
import { cents, sum } from '../core/money';
import { createRandom } from '../core/random';
import { stockedVariants, variantRecord } from '../products/records';
import type { StoreRow } from '../stores/rows';
import type { UserRow } from '../users/rows';
import type { SaleItemRow } from './rows';

const historyDays = 120;
const hourMs = 60 * 60 * 1000;

export function seedSales({ data, people, places, now }: Seeding): void {
  const random = createRandom(11);
  // Lines and records have ids of their own, far from every collection's.
  let nextPart = 2_000_001;
  const partId = () => nextPart++;

  const handed = ({ id, title, product_title, product_image }: SaleItemRow, quantity: number, more = {}) => ({
    id: partId(),
    quantity,
    conditions: [],
    reason: '',
    note: '',
    sale_item: { id, title, product_title, product_image },
    ...more,
  });

  function sell(store: StoreRow, sellers: UserRow[], perDay: number): void {
    const customers = data.customers.filter((customer) => customer.store === store.id);
    const goods = stockedVariants(data, [store.id]).map((stocked) => ({ ...stocked, record: variantRecord(stocked) }));
    for (let day = historyDays; day >= 0; day -= 1) {
      for (let count = random.between(perDay - 2, perDay + 2); count > 0; count -= 1) {
        // Sales of the last day lie in the hours just past, so that today is never empty for long.
        const sold = now - day * dayMs - random.between(0, day === 0 ? 3 : 9) * hourMs - random.between(1, 59) * 60_000;
        const at = new Date(sold).toISOString();
        const open = day < 12 && random.chance(0.12);
        const items: SaleItemRow[] = [];
        for (let line = random.between(1, 3); line > 0; line -= 1) {
          const { variant, product, record, stock } = random.pick(goods);
          if (items.some((item) => item.variant === variant.id)) continue;
          const quantity = random.between(1, 2);
          const waits = open && stock.quantity - stock.reserved_qty >= quantity;
          if (waits) stock.reserved_qty += quantity;
          items.push({
            id: partId(),
            variant: variant.id,
            title: record.title,
            product_title: product.title,
            product_image: product.image,
            quantity,
            price: variant.price.final,
            delivered_qty: waits ? 0 : quantity,
            returned_qty: 0,
            backordered_qty: 0,
          });
        }
        const total = sum(items, (item) => item.price * item.quantity);
        const paid = open ? cents(total / 2) : total;
        const records: SaleRecord[] = [
          {
            id: partId(),
            record_type: 'payment',
            type: 'sale',
            method: random.pick(['cash', 'transfer', 'card']),
            amount: paid,
            note: '',
            status: 'paid',
            prev_paid: 0,
            prev_refunded: 0,
            proof: null,
            created_at: at,
          },
        ];
        const delivered = items.filter((item) => item.delivered_qty > 0);
        if (delivered.length) {
          records.push({
            id: partId(),
            record_type: 'delivery',
            status: delivered.length === items.length ? 'delivered' : 'partial_delivery',
            quantity: delivered.reduce((units, item) => units + item.delivered_qty, 0),
            delivery_method: 'pickup',
            payment: null,
            items: delivered.map((item) => handed(item, item.delivered_qty)),
            prev_delivered: 0,
            proof: null,
            created_at: at,
          });
        }
        const known = customers.filter((customer) => customer.created_at < at);
        const sale = data.sales.insert({
          store: store.id,
          sale_ref: '',
          title: `Order ${at.slice(5, 10).replace('-', '')}-${count}`,
          sold_at: at,
          sold_by: random.pick(sellers).id,
          customer: known.length && random.chance(0.6) ? random.pick(known).id : null,
          delivery_method: 'pickup',
          items,
          free: false,
          cancelled: false,
          records,
          receipt: null,
        });
        sale.sale_ref = `S-${sale.id}`;
      }
    }
  }

  sell(places.mainStore, [people.cashier, people.manager, people.owner], 6);
  sell(places.annex, [people.manager, people.partner, people.former], 3);
  sell(places.marina, [people.wholesaler], 2);

  const returned = data.sales
    .filter((sale) => sale.store === places.mainStore.id && sale.records.length === 2)
    .slice(-6, -4);
  for (const sale of returned) {
    const item = sale.items[0];
    if (!item) continue;
    sale.records.push({
      id: partId(),
      record_type: 'return',
      status: 'pending',
      fulfillment_status: '',
      quantity: 1,
      return_conditions: ['damaged'],
      note: 'The seam came apart on the first day.',
      items: [handed(item, 1, { conditions: ['damaged'], reason: 'defective' })],
      payment: null,
      prev_returned: 0,
      proof: null,
      created_at: new Date(now - 2 * hourMs).toISOString(),
    });
  }
}
