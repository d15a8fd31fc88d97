import type { SaleRecord } from '@/records/sale';
import { dayMs } from '../core/days';
import type { Seeding } from '../core/feature';
import { cents, sum } from '../core/money';
import { createRandom } from '../core/random';
import { book, receive } from '../inventory/booking';
import { stockOf } from '../inventory/stock';
import { stockedVariants } from '../products/records';
import { variantTitle } from '../products/titles';
import type { StoreRow } from '../stores/rows';
import type { UserRow } from '../users/rows';
import type { SaleItemRow } from './rows';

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

  /** When the sales of a day were made, in order. Those of today lie in the hours just past. */
  function momentsOf(day: number, count: number): string[] {
    const back = () => random.between(0, (day === 0 ? 3 : 9) * 60) * 60_000 + 60_000;
    const moments = Array.from({ length: count }, () => now - day * dayMs - back());
    return moments.sort((a, b) => a - b).map((moment) => new Date(moment).toISOString());
  }

  function sell(store: StoreRow, sellers: UserRow[], perDay: number, days: number): void {
    const customers = data.customers.filter((customer) => customer.store === store.id);
    const goods = stockedVariants(data, [store.id]).map(({ product, variant }) => ({
      product,
      variant,
      title: variantTitle(product, variant),
      batch: data.batches.where('variant', variant.id)[0]?.id ?? 0,
      left: stockOf(data, store.id, variant.id).free,
    }));
    const bestsellers = goods.slice(0, 60);

    function addSale(sold_at: string, title: string, waits: boolean): void {
      const sale = data.sales.insert({
        store: store.id,
        sale_ref: '',
        title,
        sold_at,
        sold_by: random.pick(sellers).id,
        customer: null,
        delivery_method: 'pickup',
        items: [],
        free: false,
        cancelled: false,
        records: [],
        receipt: null,
      });
      sale.sale_ref = `S-${sale.id}`;
      const known = random.pick(customers);
      if (random.chance(0.6) && known.created_at < sold_at) sale.customer = known.id;

      for (let line = random.between(1, 3); line > 0; line -= 1) {
        const article = random.chance(0.5) ? random.pick(bestsellers) : random.pick(goods);
        const { variant, product } = article;
        if (sale.items.some((item) => item.variant === variant.id)) continue;
        const quantity = random.between(1, 2);
        const occasion = { store: store.id, variant: variant.id, user: sale.sold_by, created_at: sold_at };
        if (article.left < quantity) {
          article.left = random.between(10, 40);
          article.batch = receive(data, { ...occasion, reason_code: 'purchase_received' }, article.left, {
            source_type: 'supply',
            cost_price: variant.price.cost,
            supplier_name: random.pick(['Balogun Traders', 'Mainland Supplies', 'Oke-Arin Wholesale']),
          }).id;
        }
        article.left -= quantity;
        const change = waits ? { reserved: quantity } : { on_hand: -quantity };
        const booking = { ...occasion, reason_code: 'sale', sale: sale.id };
        book(data, booking, waits ? 'sale_reserved' : 'sale', article.batch, change);
        sale.items.push({
          id: partId(),
          variant: variant.id,
          title: article.title,
          product_title: product.title,
          product_image: product.image,
          quantity,
          price: variant.price.final,
          delivered_qty: waits ? 0 : quantity,
          returned_qty: 0,
          backordered_qty: 0,
        });
      }
      const total = sum(sale.items, (item) => item.price * item.quantity);
      sale.records.push(payment(waits ? cents(total / 2) : total, sold_at));
      if (!waits) sale.records.push(delivery(sale.items, sold_at));
    }

    for (let day = days; day >= 0; day -= 1) {
      for (const [index, sold_at] of momentsOf(day, random.between(perDay - 2, perDay + 2)).entries()) {
        const title = `Order ${sold_at.slice(5, 10).replace('-', '')}-${index + 1}`;
        addSale(sold_at, title, day < 12 && random.chance(0.12));
      }
    }
  }

  function payment(amount: number, created_at: string): SaleRecord {
    return {
      id: partId(),
      record_type: 'payment',
      type: 'sale',
      method: random.pick(['cash', 'transfer', 'card']),
      amount,
      note: '',
      status: 'paid',
      prev_paid: 0,
      prev_refunded: 0,
      proof: null,
      created_at,
    };
  }

  function delivery(items: SaleItemRow[], created_at: string): SaleRecord {
    return {
      id: partId(),
      record_type: 'delivery',
      status: 'delivered',
      quantity: items.reduce((units, item) => units + item.quantity, 0),
      delivery_method: 'pickup',
      payment: null,
      items: items.map((item) => handed(item, item.quantity)),
      prev_delivered: 0,
      proof: null,
      created_at,
    };
  }

  sell(places.mainStore, [people.cashier, people.manager, people.owner], 6, 100);
  sell(places.annex, [people.manager, people.partner, people.former], 3, 60);
  sell(places.marina, [people.wholesaler], 2, 30);

  const delivered = data.sales.filter((sale) => sale.store === places.mainStore.id && sale.records.length === 2);
  for (const sale of delivered.slice(-6, -4)) {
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
