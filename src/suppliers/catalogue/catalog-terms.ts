import type { SupplierCatalogItem } from '@/records/supplier';

/** Which one it is and on what terms it is sold, each figure with its name. The price stands as its supplier set it. */
export const termsOf = ({ variant_label, supplier_price, moq }: SupplierCatalogItem) =>
  [variant_label, `Wholesale price ${supplier_price}`, `MOQ ${moq}`].filter(Boolean).join(' · ');

/** What a catalogue is searched for. */
export const textsOf = ({ product_title, variant_label }: SupplierCatalogItem) => [product_title, variant_label];
