import type { PostalAddress } from './person';
import type { ReceiptTemplate, SaleDocumentType } from './receipt-template';
import type { Sale, SaleDelivery, SalePayment, SaleReturn } from './sale';
import type { MediaValue } from './upload';

/** A receipt or slip that was issued for a sale. */
export interface SaleDocument {
  id: number;
  document_type: SaleDocumentType;
  generated_at: string;
  qr_enabled: boolean;
  /** An address where anybody may check the document, or the sale's reference for the staff. */
  qr_data: string;
  template: ReceiptTemplate | null;
  /** The data on the day of issue. The document always shows these, also after the sale has changed. */
  render_snapshot?: RenderSnapshot | null;
  payment_ids: number[];
  delivery_ids: number[];
  return_ids: number[];
}

export interface RenderSnapshot {
  /** Missing in the oldest documents. Their payments are loaded separately. */
  version?: unknown;
  sale?: Partial<Sale> | null;
  template?: ReceiptTemplate | null;
  organization?: DocumentOrganization | null;
  payments?: SalePayment[] | null;
  deliveries?: SaleDelivery[] | null;
  returns?: SaleReturn[] | null;
}

export interface DocumentOrganization {
  name?: string | null;
  logo?: MediaValue | null;
  email?: string | null;
  phone?: string | null;
  brand_color?: string | null;
  store?: { phone?: string; address?: PostalAddress };
}
