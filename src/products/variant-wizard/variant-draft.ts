import { putItem, sumOf } from '@/core/formats/lists';
import { roundMoney } from '@/core/formats/money';
import type { Product } from '@/records/product';
import type { BatchDraft, Measure, SavedBatch, VariantDraft, VariantPrice } from '@/records/variant';
import { applyFixedPrice } from '../fixed-price';

type Typed = number | string;
type Batch = BatchDraft | SavedBatch;

/** The values of the wizard. Numbers may be texts, as typed. */
export type VariantValues = Omit<VariantDraft, 'price'> & { price: Record<keyof VariantPrice, Typed> };

export type VariantProduct = Pick<
  Product,
  'title' | 'attributes' | 'has_barcode' | 'has_expiry' | 'price_type' | 'use_price_calculator' | 'price_calculator'
>;

/** An empty text, so that the user has to type a number. */
const emptyMeasure: Measure = { value: '', unit: '' };

export const newVariant = (product: number, attributes: Product['attributes']): VariantValues => ({
  id: 0,
  product,
  title: '',
  condition: 'new',
  size: '',
  dimension: { length: '', width: '', height: '', unit: '' },
  color: '',
  weight: emptyMeasure,
  volume: emptyMeasure,
  group_quantity: emptyMeasure,
  packaged: emptyMeasure,
  price: { cost: '', initial: '', final: '' },
  quantity: 0,
  low_stock_count: 0,
  low_threshold: 0,
  custom: { size: '', dimension: '', weight: '', volume: '', group_quantity: '', packaged: '' },
  batches: [],
  barcode: '',
  attributes,
});

const toMeasure = ({ value, unit }: Measure) => ({ value: Number(value), unit });

/** The record to save. */
export function toVariantDraft(values: VariantValues): VariantDraft {
  const { dimension, weight, volume, group_quantity, packaged, price, barcode } = values;
  return {
    ...values,
    dimension: {
      length: Number(dimension.length),
      width: Number(dimension.width),
      height: Number(dimension.height),
      unit: dimension.unit,
    },
    weight: toMeasure(weight),
    volume: toMeasure(volume),
    group_quantity: toMeasure(group_quantity),
    packaged: toMeasure(packaged),
    price: { cost: Number(price.cost), initial: Number(price.initial), final: Number(price.final) },
    barcode: barcode.trim(),
  };
}

/** The quantity of a new variant is the sum of its batches. */
export const withBatches = (values: VariantValues, batches: Batch[]): VariantValues => ({
  ...values,
  batches,
  quantity: sumOf(batches, ({ quantity }) => quantity),
});

/** Replaces the edited batch, and any other with the same number. A new batch comes last. */
export function putBatch(batches: Batch[], batch: BatchDraft, edited?: Batch): Batch[] {
  const isReplaced = (known: Batch) => known === edited || known.batch_number === batch.batch_number;
  const place = batches.findIndex(isReplaced);
  const others = batches.filter((known) => !isReplaced(known));
  return putItem<Batch>(batch, others, place < 0 ? others.length : place);
}

/** The prices that the product's multipliers give, or null while one is missing. */
export function pricesFromCost(cost: number, { price_type, price_calculator }: VariantProduct) {
  const { initial, final } = applyFixedPrice(price_type === 'fixed', price_calculator);
  return initial && final ? { initial: roundMoney(cost * initial), final: roundMoney(cost * final) } : null;
}
