import { getMediaUrl } from '@/core/formats/media';
import { fillGaps } from '@/core/requests/fill-gaps';
import type { Organization } from '@/records/organization';
import type { ReceiptTemplate, SaleDocumentType } from '@/records/receipt-template';
import type { Sale, SaleDelivery, SalePayment, SaleReturn } from '@/records/sale';
import type { DocumentOrganization, SaleDocument } from '@/records/sale-document';
import type { StoreRecord } from '@/records/store';
import { readDelivery, readPayment, readReturn, readSale } from '../read-sale';
import { isUnapproved } from '../sale-facts';
import { TYPE_LABEL } from './document-types';

/** The content of a document. Preview, print and PDF are all made from it. */
export interface DocumentContent {
  type: SaleDocumentType;
  title: string;
  issuedAt: string;
  /** The text of the QR code, or empty. */
  code: string;
  /** The address of the logo. */
  logo: string;
  sale: Sale;
  template: ReceiptTemplate;
  organization: DocumentOrganization;
  payments: SalePayment[];
  deliveries: SaleDelivery[];
  returns: SaleReturn[];
}

/** The defaults for missing parts of a template. */
const plainTemplate: ReceiptTemplate = {
  id: 0,
  name: '',
  doc_type: 'receipt',
  page_size: '',
  orientation: 'portrait',
  sections: [
    'HEADER',
    'LOGO',
    'BUSINESS_INFO',
    'CUSTOMER_INFO',
    'ITEMS_TABLE',
    'PAYMENT_SUMMARY',
    'DELIVERY_SUMMARY',
    'RETURN_SUMMARY',
    'QR_CODE',
  ],
};

/** The current organization and store in the form that documents use. */
export const issuerOf = (organization?: Organization, store?: StoreRecord): DocumentOrganization => ({
  ...organization,
  store: { phone: store?.phone1, address: store?.address },
});

/** Old documents have no snapshot of their content. */
export const isLegacy = ({ render_snapshot }: SaleDocument) => render_snapshot?.version == null;

export const codeOf = ({ qr_enabled, qr_data }: SaleDocument) => (qr_enabled && qr_data) || '';

/** If the snapshot lacks these, they are worked out from it, and not taken from the sale of today. */
const DERIVED = { amount_due: null, net_price: null, net_paid: null };

type Records = Partial<Pick<DocumentContent, 'payments' | 'deliveries' | 'returns'>>;

/**
 * The content of a document as it was issued. Today's sale and organization fill gaps of its snapshot, and `covered` the
 * records of a document without a snapshot.
 */
export function prepareDocument(
  document: SaleDocument,
  sale: Sale,
  issuer: DocumentOrganization,
  covered: Records = {},
): DocumentContent {
  const snapshot = document.render_snapshot ?? {};
  const organization = snapshot.organization ?? issuer;
  const frozen = snapshot.sale;
  return {
    type: document.document_type,
    title: TYPE_LABEL[document.document_type] ?? 'Document',
    issuedAt: document.generated_at,
    code: codeOf(document),
    logo: getMediaUrl(organization.logo),
    sale: readSale({ ...sale, ...(frozen && DERIVED), ...frozen }),
    template: fillGaps(plainTemplate, snapshot.template ?? document.template),
    organization,
    payments: (snapshot.payments ?? covered.payments ?? []).map(readPayment),
    deliveries: (snapshot.deliveries ?? covered.deliveries ?? []).map(readDelivery),
    returns: (snapshot.returns ?? covered.returns ?? []).map(readReturn).filter((record) => !isUnapproved(record)),
  };
}
