import { dayMs } from '../core/days';
import type { Seeding } from '../core/feature';
import { createRandom } from '../core/random';
import type { StoreRow } from '../stores/rows';

/** Title, category, selling price of the first variant, and its variants. */
type Goods = [title: string, category: string, price: number, variants: string[]];

const ikejaGoods: Goods[] = [
  ['Ankara maxi dress', 'womens_clothing', 18_500, ['S', 'M', 'L', 'XL']],
  ['Adire wrap skirt', 'womens_clothing', 12_000, ['M', 'L']],
  ['Aso oke headwrap', 'womens_clothing', 7_500, ['']],
  ['Leather tote bag', 'bags', 32_000, ['Black', 'Tan']],
  ['Raffia clutch', 'bags', 9_800, ['']],
  ['Beaded sandals', 'shoes', 14_200, ['38', '39', '40', '41']],
  ['Slip-on loafers', 'shoes', 21_000, ['41', '42', '43']],
  ['Cast-iron pot', 'kitchenware', 26_500, ['3 L', '5 L', '0.75 L']],
  ['Enamel plate set', 'kitchenware', 11_400, ['']],
  ['Cotton bed sheets', 'bedding', 15_900, ['Double', 'King']],
  ['Goose-feather pillow', 'bedding', 8_750, ['']],
];
const lekkiGoods: Goods[] = [
  ['Hand-woven aso oke', 'fabrics', 42_000, ['6 yards', '10 yards']],
  ['Lace fabric', 'fabrics', 28_500, ['5 yards']],
  ['Coral bead necklace', 'jewellery', 55_000, ['']],
  ['Brass cuff', 'jewellery', 13_500, ['']],
  ['Carved wall mask', 'decoration', 24_900, ['Small', 'Large']],
  ['Clay flower vase', 'decoration', 9_999.99, ['']],
  ['Oud perfume oil', 'perfume', 16_800, ['10 ml', '30 ml']],
];
const marinaGoods: Goods[] = [
  ['Wax print roll', 'fabrics', 310, ['12 yards']],
  ['Kente strip', 'fabrics', 185.5, ['']],
  ['Aluminium cooking set', 'kitchenware', 420, ['7 pieces', '12 pieces']],
];

const noMeasure = { value: 0, unit: '' };

export function seedProducts({ data, places: { mainStore, annex, marina }, now }: Seeding): void {
  const random = createRandom(7);

  function stockShelves(store: StoreRow, goods: Goods[]): void {
    for (const [index, [title, category, price, variants]] of goods.entries()) {
      const name = title.toLowerCase().replaceAll(/[^a-z]+/g, '-');
      const product = data.products.insert({
        store: store.id,
        title,
        category,
        image: `products/${name}.png`,
        price_type: category === 'jewellery' ? 'fixed' : 'variable',
        has_expiry: false,
        has_barcode: true,
        warranty_days: category === 'kitchenware' ? 180 : 0,
        use_price_calculator: false,
        price_calculator: { initial: 0, final: 0 },
        attributes: variants.length > 1 ? ['size'] : [],
        created_at: new Date(now - (150 - index * 3) * dayMs).toISOString(),
        archived_at: null,
        archive_reason: '',
      });
      for (const [position, label] of variants.entries()) {
        const final = Math.round((price + position * price * 0.1) * 100) / 100;
        const variant = data.variants.insert({
          product: product.id,
          title: label,
          condition: 'new',
          barcode: `615${String(store.id * 1_000_000 + product.id * 10 + position).padStart(10, '0')}`,
          sku: `${name.slice(0, 3).toUpperCase()}-${product.id}-${position + 1}`,
          size: label,
          color: '',
          dimension: { length: 0, width: 0, height: 0, unit: '' },
          weight: noMeasure,
          volume: noMeasure,
          group_quantity: noMeasure,
          packaged: noMeasure,
          custom: {},
          price: { cost: Math.round(final * 0.6), initial: Math.round(final * 1.05), final },
          position,
          archived_at: null,
          archive_reason: '',
        });
        const threshold = random.between(3, 8);
        data.stock.insert({
          store: store.id,
          variant: variant.id,
          quantity: random.chance(0.15) ? random.between(0, threshold) : random.between(12, 60),
          reserved_qty: 0,
          backordered_qty: 0,
          damaged_qty: random.chance(0.2) ? 1 : 0,
          lost_qty: 0,
          low_stock_threshold: threshold,
          backorder_allowed: false,
        });
      }
    }
  }

  stockShelves(mainStore, ikejaGoods);
  stockShelves(annex, lekkiGoods);
  stockShelves(marina, marinaGoods);
}
