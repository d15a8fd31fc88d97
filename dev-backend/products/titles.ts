import type { ProductAttribute } from '@/records/product';
import type { ProductRow, VariantRow } from './rows';

const sizes: Record<string, string> = {
  xs: 'XS',
  sm: 'S',
  md: 'M',
  lg: 'L',
  xlg: 'XL',
  '2xlg': '2XL',
  '3xlg': '3XL',
};

/** A name in lower case, with single blanks, to compare it. */
export const comparable = (name: string) => name.trim().replaceAll(/\s+/g, ' ').toLowerCase();

export type Traits = Omit<VariantRow, 'id' | 'product' | 'position'>;

function traitText(variant: Traits, attribute: ProductAttribute): string {
  if (attribute === 'color') return variant.color;
  const custom = variant.custom[attribute] ?? '';
  if (attribute === 'size') return variant.size === 'custom' ? custom : (sizes[variant.size] ?? variant.size);
  const { unit } = variant[attribute];
  const sides = variant.dimension;
  const amount =
    attribute === 'dimension'
      ? [sides.length, sides.width, sides.height].filter(Number).join(' × ')
      : Number(variant[attribute].value) || '';
  return amount ? `${amount} ${unit === 'custom' ? custom : unit}`.trim() : '';
}

/** The attribute values of a variant: "M, Navy". */
export function shortTitle(product: Pick<ProductRow, 'attributes'>, variant: Traits): string {
  const traits = product.attributes.map((attribute) => traitText(variant, attribute)).filter(Boolean);
  return [traits.join(', '), variant.condition === 'used' && '(used)'].filter(Boolean).join(' ');
}

export function variantTitle(product: ProductRow, variant: VariantRow): string {
  return `${product.title} ${shortTitle(product, variant)}`.trim();
}

/** True if two variants have the same attribute values, however they were typed. */
export const hasEqualAttributes = (product: Pick<ProductRow, 'attributes'>, one: Traits, other: Traits) =>
  comparable(shortTitle(product, one)) === comparable(shortTitle(product, other));

/** The first attribute of the product for which this variant has no value. */
export function missingTrait(product: Pick<ProductRow, 'attributes'>, variant: Traits): ProductAttribute | undefined {
  const hasUnit = (name: ProductAttribute) => typeof variant[name] === 'string' || variant[name].unit !== '';
  return product.attributes.find((name) => !traitText(variant, name) || !hasUnit(name));
}
