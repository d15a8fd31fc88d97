import type { ProductAttribute } from '@/records/product';
import type { VariantRow } from './rows';

type Traits = Partial<Pick<VariantRow, ProductAttribute | 'custom'>>;

/** A product to put on the shelves: its variants as what tells each from the others. */
export interface Goods {
  title: string;
  category: string;
  /** The selling price of its first variant. */
  price: number;
  attributes: ProductAttribute[];
  variants: Traits[];
  /** Months until it expires, for what does. */
  lasts?: number;
}

type Kinds = Pick<Goods, 'attributes' | 'variants'>;

const sizes = (...values: string[]): Kinds => ({
  attributes: ['size'],
  variants: values.map((size) => ({ size, custom: {} })),
});
const ownSizes = (...values: string[]): Kinds => ({
  attributes: ['size'],
  variants: values.map((size) => ({ size: 'custom', custom: { size } })),
});
const colours = (...values: string[]): Kinds => ({
  attributes: ['color'],
  variants: values.map((color) => ({ color })),
});
const litres = (...values: number[]): Kinds => ({
  attributes: ['volume'],
  variants: values.map((value) => ({ volume: { value, unit: 'L' } })),
});
const millilitres = (...values: number[]): Kinds => ({
  attributes: ['volume'],
  variants: values.map((value) => ({ volume: { value, unit: 'mL' } })),
});
const grams = (...values: number[]): Kinds => ({
  attributes: ['weight'],
  variants: values.map((value) => ({ weight: { value, unit: 'g' } })),
});
const yards = (...values: number[]): Kinds => ({
  attributes: ['dimension'],
  variants: values.map((length) => ({ dimension: { length, width: 0, height: 0, unit: 'yd' } })),
});
const sizesAndColours = (someSizes: string[], someColours: string[]): Kinds => ({
  attributes: ['size', 'color'],
  variants: someSizes.flatMap((size) => someColours.map((color) => ({ size, color, custom: {} }))),
});
const single: Kinds = { attributes: [], variants: [{}] };

const goods = (title: string, category: string, price: number, kinds: Kinds): Goods => ({
  title,
  category,
  price,
  ...kinds,
});

export const mainGoods = [
  goods('Ankara maxi dress', 'womens_clothing', 18_500, sizes('sm', 'md', 'lg', 'xlg')),
  goods('Adire wrap skirt', 'womens_clothing', 12_000, sizes('md', 'lg')),
  goods('Aso oke headwrap', 'womens_clothing', 7_500, single),
  goods('Leather tote bag', 'bags', 32_000, colours('Black', 'Tan')),
  goods('Raffia clutch', 'bags', 9_800, single),
  goods('Beaded sandals', 'shoes', 14_200, ownSizes('38', '39', '40', '41')),
  goods('Slip-on loafers', 'shoes', 21_000, ownSizes('41', '42', '43')),
  goods('Cast-iron pot', 'kitchenware', 26_500, litres(3, 5, 0.75)),
  goods('Enamel plate set', 'kitchenware', 11_400, single),
  goods('Cotton bed sheets', 'bedding', 15_900, ownSizes('Double', 'King')),
  goods('Goose-feather pillow', 'bedding', 8_750, single),
];
export const annexGoods = [
  goods('Hand-woven aso oke', 'fabrics', 42_000, yards(6, 10)),
  goods('Lace fabric', 'fabrics', 28_500, yards(5)),
  goods('Coral bead necklace', 'jewellery', 55_000, single),
  goods('Brass cuff', 'jewellery', 13_500, single),
  goods('Carved wall mask', 'decoration', 24_900, ownSizes('Small', 'Large')),
  goods('Clay flower vase', 'decoration', 9_999.99, single),
  { ...goods('Oud perfume oil', 'perfume', 16_800, millilitres(10, 30)), lasts: 24 },
];
/** The vase and the blue mug are archived. */
export const sampleVase = goods('Sample vase', 'decoration', 4_000, single);
export const travelMug = goods('Travel mug', 'kitchenware', 5_200, colours('Blue', 'Red'));
export const marinaGoods = [
  goods('Wax print roll', 'fabrics', 310, yards(12)),
  goods('Kente strip', 'fabrics', 185.5, single),
  goods('Aluminium cooking set', 'kitchenware', 420, ownSizes('7 pieces', '12 pieces')),
];

/** At the prices of a wholesaler. */
export const depotGoods = [
  goods('Wax print roll', 'fabrics', 9_800, yards(6, 12)),
  goods('Guinea brocade', 'fabrics', 32_500, yards(5, 10)),
  goods('Enamel basin', 'kitchenware', 3_400, ownSizes('30 cm', '40 cm', '50 cm')),
  goods('Vacuum flask', 'kitchenware', 5_600.5, millilitres(500, 1000)),
  goods('Melamine plate', 'kitchenware', 950, colours('White', 'Blue')),
  goods('Aluminium pot set', 'kitchenware', 21_500, single),
  goods('Charcoal stove', 'kitchenware', 7_900, single),
];

/** Each line makes one product of every pair of words, and more with a word in front. */
interface Line {
  category: string;
  first: string[];
  second: string[];
  price: number;
  kinds: Kinds;
  lasts?: number;
}

const mainLines: Line[] = [
  {
    category: 'womens_clothing',
    first: ['Ankara', 'Linen', 'Chiffon', 'Denim', 'Adire'],
    second: ['blouse', 'kaftan', 'jumpsuit', 'pencil skirt'],
    price: 14_500,
    kinds: sizesAndColours(['sm', 'md', 'lg'], ['Navy', 'Crimson']),
  },
  {
    category: 'shoes',
    first: ['Suede', 'Leather', 'Canvas'],
    second: ['sneakers', 'ankle boots', 'slippers'],
    price: 19_000,
    kinds: ownSizes('39', '40', '41', '42', '43'),
  },
  {
    category: 'kitchenware',
    first: ['Steel', 'Enamel', 'Glass'],
    second: ['kettle', 'storage jar', 'saucepan', 'mixing bowl'],
    price: 6_400,
    kinds: litres(1, 2.5, 4),
  },
  {
    category: 'skin_care',
    first: ['Shea', 'Cocoa', 'Aloe'],
    second: ['body butter', 'hand cream', 'face scrub'],
    price: 3_200,
    kinds: grams(100, 250),
    lasts: 9,
  },
  {
    category: 'bags',
    first: ['Woven', 'Leather', 'Canvas'],
    second: ['backpack', 'purse', 'travel bag'],
    price: 17_500,
    kinds: colours('Black', 'Tan', 'Olive'),
  },
];
const annexLines: Line[] = [
  {
    category: 'fabrics',
    first: ['Brocade', 'Velvet', 'Silk', 'Damask'],
    second: ['fabric', 'remnant', 'lining'],
    price: 21_000,
    kinds: yards(2, 5, 10),
  },
  {
    category: 'jewellery',
    first: ['Silver', 'Brass', 'Coral', 'Pearl'],
    second: ['earrings', 'bracelet', 'anklet', 'ring'],
    price: 12_500,
    kinds: single,
  },
  {
    category: 'perfume',
    first: ['Rose', 'Amber', 'Vanilla'],
    second: ['eau de parfum', 'body mist', 'room spray'],
    price: 11_900,
    kinds: millilitres(30, 50, 100),
    lasts: 18,
  },
  {
    category: 'decoration',
    first: ['Carved', 'Painted', 'Woven'],
    second: ['bowl', 'picture frame', 'lantern', 'basket'],
    price: 8_300,
    kinds: ownSizes('Small', 'Medium', 'Large'),
  },
];

const series = ['', 'Classic', 'Everyday', 'Premium', 'Festive', 'Heritage', 'Travel', 'Junior', 'Deluxe', 'Market'];

/** Endless products, one of each line in turn. */
function* productsOf(lines: Line[]): Generator<Goods> {
  for (let round = 0; ; round += 1) {
    for (const { category, first, second, price, kinds, lasts } of lines) {
      const pair = round % (first.length * second.length);
      const edition = Math.floor(round / (first.length * second.length));
      const number = Math.floor(edition / series.length);
      const words = [
        series[edition % series.length],
        first[pair % first.length],
        second[Math.floor(pair / first.length)],
        number > 0 && `no. ${number + 1}`,
      ];
      const title = words.filter(Boolean).join(' ').toLowerCase();
      yield {
        title: title.charAt(0).toUpperCase() + title.slice(1),
        category,
        price: price + (round % 7) * 450,
        ...kinds,
        lasts,
      };
    }
  }
}

export const moreForMain = () => productsOf(mainLines);
export const moreForAnnex = () => productsOf(annexLines);
