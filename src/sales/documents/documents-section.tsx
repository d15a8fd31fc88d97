import type { Sale } from '@/records/sale';

export interface DocumentsSectionProps {
  saleId: number;
  sale: Sale;
  /** The store of the sale issues receipts. */
  canGenerate?: boolean;
}

/** The documents of a sale, and a way to ask for its final receipt. */
export function DocumentsSection(_props: DocumentsSectionProps) {
  return null;
}
