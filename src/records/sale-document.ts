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
  /** What it showed when it was issued, and shows ever after. */
  render_snapshot?: RenderSnapshot | null;
  payment_ids: number[];
  delivery_ids: number[];
  return_ids: number[];
}

export interface RenderSnapshot {
  /** None: a document of earlier days. */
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
