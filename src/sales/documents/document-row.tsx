import type { Sale } from '@/records/sale';
import type { SaleDocument } from '@/records/sale-document';

export interface DocumentRowProps {
  document: SaleDocument;
  sale: Sale;
}

/** One issued document: opens its preview, and prints, saves and shares it. */
export function DocumentRow(_props: DocumentRowProps) {
  return null;
}
