export type SaleDocumentType = 'receipt' | 'payment_slip' | 'delivery_slip' | 'return_slip' | 'final_receipt';

/** How an organization lays out one kind of sale document. */
export interface ReceiptTemplate {
  id: number;
  name: string;
  doc_type: SaleDocumentType;
  page_size: string;
  /** Millimetres, for the page size "custom". */
  custom_width?: number | string | null;
  custom_height?: number | string | null;
  orientation: 'portrait' | 'landscape';
  footer_note?: string | null;
  is_default?: boolean | null;
  sections: string[];
  section_config?: Record<string, unknown>;
}
