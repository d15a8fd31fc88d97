/*
 * Holds lists of sample goods, built from a few small helpers. A helper such as sizes or litres
 * turns bare values into the attribute that tells the variants apart and one variant per value,
 * and goods joins that to a title, a category and a price. The product tests find some of these
 * goods by title and rely on the order of their variants, so renaming or reordering entries can
 * break them.
 */
import type { ProductAttribute } from '@/records/product';
import type { VariantRow } from './rows';

/**
 * Partial, so that a variant names just the attributes in which it differs from its siblings.
 */
type Traits = Partial<Pick<VariantRow, ProductAttribute | 'custom'>>;

/** A product with the attribute values of its variants. */
export interface Goods {
  title: string;
  category: string;
  /** The selling price of the first variant. */
  price: number;
  attributes: ProductAttribute[];
  /**
   * One entry per variant, in order. The price above belongs to the first of them.
   */
  variants: Traits[];
  /** Months until it expires. */
  lasts?: number;
}

/**
 * What the helpers below return: the part of Goods that goods() takes over unchanged.
 */
type Kinds = Pick<Goods, 'attributes' | 'variants'>;

const sizes = (...values: string[]): Kinds => ({
  attributes: ['size'],
  variants: values.map((size) => ({ size, custom: {} })),
});
/**
 * For sizes outside the fixed set: size holds the word "custom" and the text goes into
 * custom.size, so "38" becomes size "custom" with custom.size "38". An import has to fill both
 * columns to match such a variant.
 */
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
/**
 * The unit stays mL and nothing is converted: 500 and 1000 give 500 mL and 1000 mL, not 0.5 L and
 * 1 L.
 */
const millilitres = (...values: number[]): Kinds => ({
  attributes: ['volume'],
  variants: values.map((value) => ({ volume: { value, unit: 'mL' } })),
});
const grams = (...values: number[]): Kinds => ({
  attributes: ['weight'],
  variants: values.map((value) => ({ weight: { value, unit: 'g' } })),
});
/**
 * A length of cloth is a dimension with zero width and height, so yards(6, 10) differs in length
 * alone.
 */
const yards = (...values: number[]): Kinds => ({
  attributes: ['dimension'],
  variants: values.map((length) => ({ dimension: { length, width: 0, height: 0, unit: 'yd' } })),
});
/**
 * Every size is paired with every colour, size by size: three sizes and two colours give six
 * variants, first "sm" in Navy, then "sm" in Crimson.
 */
const sizesAndColours = (someSizes: string[], someColours: string[]): Kinds => ({
  attributes: ['size', 'color'],
  variants: someSizes.flatMap((size) => someColours.map((color) => ({ size, color, custom: {} }))),
});
/**
 * One variant without attributes. The goods built from it share this one variants array, since
 * goods() spreads just the top level, so copy it before changing anything in it.
 */
const single: Kinds = { attributes: [], variants: [{}] };

/**
 * There is no parameter for lasts. Goods that expire add it by spreading the result, as the
 * perfume oil does.
 */
const goods = (title: string, category: string, price: number, kinds: Kinds): Goods => ({
  title,
  category,
  price,
  ...kinds,
});

/**
 * The tests take product 20001 to be the Ankara maxi dress, with "sm" and "md" as its first two
 * variants.
 */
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
/**
 * The tests look up the Carved wall mask and the Brass cuff by title, and need Small before Large.
 */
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
/**
 * Prices here are on another scale than in the other lists: a Wax print roll is 310 here and 9,800
 * in depotGoods.
 */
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

/** Goods that fill a big shop: "Ankara blouse no. 17". */
export const moreMainGoods = [
  goods('Ankara blouse', 'womens_clothing', 14_500, sizesAndColours(['sm', 'md', 'lg'], ['Navy', 'Crimson'])),
  goods('Suede sneakers', 'shoes', 19_000, ownSizes('39', '40', '41', '42', '43')),
  goods('Enamel saucepan', 'kitchenware', 6_400, litres(1, 2.5, 4)),
  { ...goods('Shea body butter', 'skin_care', 3_200, grams(100, 250)), lasts: 9 },
  goods('Woven backpack', 'bags', 17_500, colours('Black', 'Tan', 'Olive')),
];
/**
 * Four products with 3 + 1 + 3 + 3 = 10 variants.
 */
export const moreAnnexGoods = [
  goods('Brocade fabric', 'fabrics', 21_000, yards(2, 5, 10)),
  goods('Silver earrings', 'jewellery', 12_500, single),
  { ...goods('Rose eau de parfum', 'perfume', 11_900, millilitres(30, 50, 100)), lasts: 18 },
  goods('Carved bowl', 'decoration', 8_300, ownSizes('Small', 'Medium', 'Large')),
];
