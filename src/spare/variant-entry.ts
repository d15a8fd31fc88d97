import type { Measure, Variant } from '@/records/variant';

const LABELS = {
  size: 'Size',
  dimension: 'Dimension',
  color: 'Color',
  weight: 'Weight',
  volume: 'Volume',
  group_quantity: 'Group quantity',
  packaged: 'Packaged',
};

type Attribute = keyof typeof LABELS;

const isAboveZero = (value: unknown) => Number(value) > 0;

function hasAttribute(variant: Partial<Variant>, attribute: Attribute): boolean {
  if (attribute === 'color') return Boolean(variant.color);
  const hasCustomText = Boolean(variant.custom?.[attribute]);
  if (attribute === 'size') return variant.size === 'custom' ? hasCustomText : Boolean(variant.size);
  const quantity = variant[attribute];
  if (!quantity?.unit || (quantity.unit === 'custom' && !hasCustomText)) return false;
  if (attribute !== 'dimension') return isAboveZero((quantity as Measure).value);
  const { length, width, height } = variant.dimension ?? {};
  return [length, width, height].some(isAboveZero);
}

/** Checks whether a variant can be saved, and lists the attributes that are missing. */
export function validateVariantInput(variant: Partial<Variant>, required: Attribute[], productType?: string) {
  const missingAttributes = required
    .filter((attribute) => !hasAttribute(variant, attribute))
    .map((attr) => ({ attr, label: LABELS[attr] }));
  const { cost, initial, final } = variant.price ?? {};
  const isPriceValid = [cost, final, ...(productType === 'variable' ? [initial] : [])].every(isAboveZero);
  const isQuantityValid = variant.quantity !== undefined && Number(variant.quantity) >= 0;
  const hasAttrValues = required.length > 0 && !missingAttributes.length;
  return {
    isValid: isPriceValid && isQuantityValid && !missingAttributes.length,
    missingAttributes,
    isPriceValid,
    isQuantityValid,
    hasAttrValues,
  };
}
