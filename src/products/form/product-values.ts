import { isFileRecord } from '@/core/formats/form-data';
import type { Product } from '@/records/product';
import type { MediaValue } from '@/records/upload';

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

export const isPicture = (image: ProductValues['image']) =>
  typeof image === 'string' ? image.trim() !== '' : isFileRecord(image);
