import { isFileRecord, isLocalUpload } from '@/core/formats/form-data';
import type { Product, ProductDraft } from '@/records/product';
import type { MediaValue } from '@/records/upload';

/** What the form of a product edits. */
export interface ProductValues
  extends Pick<
    Product,
    | 'title'
    | 'category'
    | 'price_type'
    | 'has_expiry'
    | 'has_barcode'
    | 'warranty_days'
    | 'use_price_calculator'
    | 'price_calculator'
  > {
  image: MediaValue | '';
}

export const productValues = (product?: Partial<Product>): ProductValues => ({
  title: product?.title || '',
  category: product?.category || '',
  image: product?.image || '',
  price_type: product?.price_type || 'variable',
  has_expiry: product?.has_expiry ?? false,
  has_barcode: product?.has_barcode ?? false,
  warranty_days: Number(product?.warranty_days) || 0,
  use_price_calculator: product?.use_price_calculator ?? false,
  price_calculator: product?.price_calculator ?? { initial: 0, final: 0 },
});

/** The record to save; an id of 0 stands for a new product. */
export function toProductDraft(values: ProductValues, ids: { id: number; store: number }, stored?: Product) {
  const hadWarranty = Boolean(stored?.warranty_days);
  const draft: ProductDraft = {
    ...values,
    title: values.title.trim(),
    // Only a new picture is sent.
    image: isLocalUpload(values.image) ? values.image : null,
    // What isn't sent stays as it is, so a warranty that ends has to be sent as 0.
    warranty_days: values.warranty_days || (hadWarranty ? 0 : null),
    ...ids,
  };
  return draft;
}

export const isPicture = (image: ProductValues['image']) =>
  typeof image === 'string' ? image.trim() !== '' : isFileRecord(image);
