import { getMediaUrl } from '@/core/formats/media';
import { fillGaps } from '@/core/requests/fill-gaps';
import type { Organization } from '@/records/organization';
import type { ReceiptTemplate, SaleDocumentType } from '@/records/receipt-template';
import type { Sale, SaleDelivery, SalePayment, SaleReturn } from '@/records/sale';
import type { DocumentOrganization, SaleDocument } from '@/records/sale-document';
import type { StoreRecord } from '@/records/store';
import { readDelivery, readPayment, readReturn, readSale } from '../read-sale';
import { heldBack } from '../sale-facts';
import { TYPE_LABEL } from './document-types';

/** All that a document shows. The preview, the printer and every file are made from this. */
export interface DocumentContent {
  type: SaleDocumentType;
  title: string;
  issuedAt: string;
  /** What its code says; empty where it has none. */
  code: string;
  /** The address of the logo. */
  logo: string;
  sale: Sale;
  /** What was left to pay, where the backend kept it. */
  due: number | undefined;
  template: ReceiptTemplate;
  organization: DocumentOrganization;
  payments: SalePayment[];
  deliveries: SaleDelivery[];
  returns: SaleReturn[];
}

/** Takes the place of what a template leaves out; the whole of it where a document has lost its own. */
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

/** The business as documents name it, from where the user works now. */
export const issuerOf = (organization?: Organization, store?: StoreRecord): DocumentOrganization => ({
  ...organization,
  store: { phone: store?.phone1, address: store?.address },
});

/** Documents of earlier days did not keep what they showed. */
export const isLegacy = ({ render_snapshot }: SaleDocument) => render_snapshot?.version == null;

export const codeOf = ({ qr_enabled, qr_data }: SaleDocument) => (qr_enabled && qr_data) || '';

/** Where a sale of then leaves these out, they follow from its other figures, not from what the sale is today. */
const FOLLOWING = { amount_due: null, net_price: null, net_paid: null };

type Records = Partial<Pick<DocumentContent, 'payments' | 'deliveries' | 'returns'>>;

/**
 * A document as it was issued: its snapshot lies over the sale and the business of today, which only fill its gaps.
 * `covered` are the records of a document that kept none.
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
    sale: readSale({ ...sale, ...(frozen && FOLLOWING), ...frozen }),
    due: (frozen ?? sale).amount_due,
    template: fillGaps(plainTemplate, snapshot.template ?? document.template),
    organization,
    payments: (snapshot.payments ?? covered.payments ?? []).map(readPayment),
    deliveries: (snapshot.deliveries ?? covered.deliveries ?? []).map(readDelivery),
    returns: (snapshot.returns ?? covered.returns ?? []).map(readReturn).filter((record) => !heldBack(record)),
  };
}
