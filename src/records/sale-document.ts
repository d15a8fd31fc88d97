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
  sale?: Partial<Sale>;
  template?: ReceiptTemplate;
  organization?: DocumentOrganization;
  payments?: SalePayment[];
  deliveries?: SaleDelivery[];
  returns?: SaleReturn[];
}

export interface DocumentOrganization {
  name?: string;
  logo?: MediaValue | null;
  email?: string;
  phone?: string;
  brand_color?: string | null;
  store?: { phone?: string; address?: PostalAddress };
}
