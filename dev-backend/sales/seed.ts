import { dayMs, hourMs } from '../core/days';
import type { Seeding } from '../core/feature';
import { roundMoney, sum } from '../core/money';
import { createRandom } from '../core/random';
import { addMovement, receive } from '../inventory/booking';
import { stockOf } from '../inventory/stock';
import { stockedVariants } from '../products/records';
import { variantTitle } from '../products/titles';
import type { StoreRow } from '../stores/rows';
import type { UserRow } from '../users/rows';
import { itemId } from './sell';

/** The number of demo sales, unless `--sales` asks for more. */
export const ordinarySales = 850;

export function seedSales({ data, people, places, now, sales }: Seeding): void {
  const random = createRandom(11);
  const busier = Math.max(1, sales / ordinarySales);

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

    function addSale(sold_at: string, title: string, waits: boolean, basket: typeof goods = []): void {
      const user = random.pick(sellers).id;
      const known = random.pick(customers);
      const isKnown = random.chance(0.6) && known.created_at < sold_at;
      const sale = data.sales.insert({
        store: store.id,
        sale_ref: '',
        title,
        sold_at,
        sold_by: user,
        customer: isKnown ? known.id : null,
        items: [],
        free: false,
        reversed: false,
        receipt: null,
        key: null,
      });
      sale.sale_ref = `S-${sale.id}`;

      for (let line = basket.length || random.between(1, 3); line > 0; line -= 1) {
        const article = basket[line - 1] ?? (random.chance(0.5) ? random.pick(bestsellers) : random.pick(goods));
        const { variant, product } = article;
        if (sale.items.some((item) => item.variant === variant.id)) continue;
        const quantity = random.between(1, 2);
        const occasion = { store: store.id, variant: variant.id, user, created_at: sold_at };
        if (article.left < quantity) {
          article.left = random.between(10, 40);
          article.batch = receive(data, { ...occasion, reason_code: 'purchase_received' }, article.left, {
            source_type: 'supply',
            cost_price: variant.price.cost,
            supplier_name: random.pick(['Balogun Traders', 'Mainland Supplies', 'Oke-Arin Wholesale']),
          }).id;
        }
        article.left -= quantity;
        const id = itemId(sale, sale.items.length);
        const change = waits ? { reserved: quantity } : { on_hand: -quantity };
        const booking = { ...occasion, reason_code: 'sale', sale_item: id };
        addMovement(data, booking, waits ? 'sale_reserved' : 'sale', article.batch, change);
        sale.items.push({
          id,
          variant: variant.id,
          title: article.title,
          product_title: product.title,
          product_image: product.image,
          quantity,
          price: variant.price.final,
          total_price: roundMoney(variant.price.final * quantity),
        });
      }
      const total = sum(sale.items, (item) => item.total_price);
      const record = { store: store.id, sale: sale.id, user, note: '', proof: null, created_at: sold_at, key: null };
      const method = random.pick(['cash', 'transfer', 'card'] as const);
      data.payments.insert({
        ...record,
        type: 'sale',
        method,
        amount: waits ? roundMoney(total / 2) : total,
        record: null,
      });
      if (waits) return;
      const items = sale.items.map(({ id, quantity }) => ({ line: id, quantity }));
      data.deliveries.insert({ ...record, delivery_method: 'pickup', items });
    }

    for (let day = days; day >= 0; day -= 1) {
      for (const [index, sold_at] of momentsOf(day, random.between(perDay - 2, perDay + 2)).entries()) {
        const title = `Order ${sold_at.slice(5, 10).replace('-', '')}-${index + 1}`;
        addSale(sold_at, title, day < 12 && random.chance(0.12));
      }
    }
    // A busy shop also supplies others.
    if (busier > 1) addSale(new Date(now - 30_000).toISOString(), 'Wholesale order', false, goods.slice(0, 120));
  }

  sell(places.mainStore, [people.cashier, people.manager, people.owner], Math.round(6 * busier), 100);
  sell(places.annex, [people.manager, people.partner, people.former], Math.round(3 * busier), 60);
  sell(places.marina, [people.wholesaler], 2, 30);

  for (const delivery of data.deliveries.where('store', places.mainStore.id).slice(-6, -4)) {
    data.returns.insert({
      store: delivery.store,
      sale: delivery.sale,
      user: people.cashier.id,
      status: 'pending',
      items: [
        {
          line: itemId({ id: delivery.sale }, 0),
          quantity: 1,
          conditions: { damaged: 1 },
          reason: 'damaged',
          note: '',
        },
      ],
      refund: { amount: 0, method: 'cash' },
      note: 'The seam came apart on the first day.',
      proof: null,
      created_at: new Date(now - 2 * hourMs).toISOString(),
      key: null,
    });
  }
}
