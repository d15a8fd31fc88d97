import type { SaleItem } from '@/records/sale';

/** "Shirt • M, Navy". A variant's title often begins with the product's, which nobody needs to read twice. */
export function itemName({ product_title, title }: Pick<SaleItem, 'product_title' | 'title'>, joint = ' • '): string {
  const own = `${title} `.startsWith(`${product_title} `) ? title.slice(product_title.length).trim() : title;
  return [product_title, own].filter(Boolean).join(joint) || 'Item';
}
