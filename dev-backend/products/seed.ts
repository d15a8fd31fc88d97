import { dayMs } from '../core/days';
import type { Seeding } from '../core/feature';
import { createRandom } from '../core/random';
import { keepOnShelf, moveUnits, receive } from '../inventory/booking';
import type { StoreRow } from '../stores/rows';
import { barcodeOf, newVariant } from './add';
import {
  annexGoods,
  depotGoods,
  type Goods,
  mainGoods,
  marinaGoods,
  moreAnnexGoods,
  moreMainGoods,
  sampleVase,
  travelMug,
} from './catalogue';

const dayAfter = (moment: number, months: number) => new Date(moment + months * 30 * dayMs).toISOString().slice(0, 10);

/** Goes through the list again and again, with a higher number and another price each time. */
function numbered(list: Goods[], index: number): Goods {
  const round = Math.floor(index / list.length);
  const goods = list[index % list.length] as Goods;
  return { ...goods, title: `${goods.title} no. ${round + 1}`, price: goods.price + (round % 7) * 450 };
}

/** Fills the stores. The two stores of the main business get at least `variants` together. */
export function seedProducts({
  data,
  people,
  places: { mainStore, annex, marina, depot },
  now,
  daysAgo,
  variants,
}: Seeding): void {
  const random = createRandom(7);
  let count = 0;

  function add(store: StoreRow, { title, category, price, attributes, variants: kinds, lasts }: Goods, days: number) {
    const created = now - days * dayMs;
    const created_at = new Date(created).toISOString();
    const name = title.toLowerCase().replaceAll(/[^a-z]+/g, '-');
    const product = data.products.insert({
      home: store.id,
      title,
      category,
      image: `products/${name}.png`,
      price_type: category === 'jewellery' ? 'fixed' : 'variable',
      has_expiry: lasts !== undefined,
      has_barcode: true,
      warranty_days: category === 'kitchenware' ? 180 : 0,
      use_price_calculator: false,
      price_calculator: { initial: 0, final: 0 },
      attributes,
      created_at,
      archived_at: null,
      archive_reason: '',
    });
    for (const [position, traits] of kinds.entries()) {
      const final = Math.round((price + position * price * 0.1) * 100) / 100;
      const variant = data.variants.insert({
        ...newVariant,
        ...traits,
        product: product.id,
        position,
        sku: `${name.slice(0, 3).toUpperCase()}-${product.id}-${position + 1}`,
        price: { cost: Math.round(final * 0.6), initial: Math.round(final * 1.05), final },
      });
      variant.barcode = barcodeOf(variant.id);
      keepOnShelf(data, store.id, variant.id, random.between(3, 8));
      const occasion = { store: store.id, variant: variant.id, user: people.owner.id, created_at };
      receive(data, { ...occasion, reason_code: 'opening_stock' }, random.between(6, 40), {
        source_type: 'opening_stock',
        cost_price: variant.price.cost,
        mfg_date: lasts ? dayAfter(created, -1) : null,
        expiry_date: lasts ? dayAfter(created, lasts) : null,
      });
      // Some variants have a damaged or a lost unit.
      const mishap = random.pick(['damaged', 'lost', '', '', '', '', '', '', '', ''] as const);
      if (mishap) moveUnits(data, { ...occasion, reason_code: mishap }, mishap, 1);
    }
    count += kinds.length;
    return product;
  }

  const putAway = { archived_at: daysAgo(8), archive_reason: 'No longer made' };

  for (const [index, goods] of mainGoods.entries()) add(mainStore, goods, 160 - index * 3);
  for (const [index, goods] of annexGoods.entries()) add(annex, goods, 160 - index * 3);
  for (let index = 0; count < variants; index += 1) {
    add(mainStore, numbered(moreMainGoods, index), random.between(165, 330));
    if (count < variants) add(annex, numbered(moreAnnexGoods, index), random.between(165, 330));
  }
  // The oldest saucepan has a name of its own, by which tests find the end of a long list.
  const saucepans = data.products.filter(({ title }) => title.startsWith('Enamel saucepan'));
  const [oldest] = saucepans.sort((a, b) => (a.created_at < b.created_at ? -1 : 1));
  if (oldest) oldest.title = 'Classic enamel saucepan';
  for (const [index, goods] of marinaGoods.entries()) add(marina, goods, 160 - index * 3);

  Object.assign(add(annex, sampleVase, 200), putAway);
  const [mug] = data.variants.where('product', add(mainStore, travelMug, 200).id);
  Object.assign(mug ?? {}, putAway);
  for (const [index, goods] of depotGoods.entries()) add(depot, goods, 160 - index * 3);
}
