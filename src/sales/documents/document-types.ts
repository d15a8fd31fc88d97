import type { GlyphName } from '@/design/pictures/glyph';
import type { SaleDocumentType } from '@/records/receipt-template';

export const TYPE_LABEL: Record<SaleDocumentType, string> = {
  receipt: 'Receipt',
  payment_slip: 'Payment Slip',
  delivery_slip: 'Delivery Slip',
  return_slip: 'Return Slip',
  final_receipt: 'Final Receipt',
};

export const TYPE_ICON: Record<SaleDocumentType, GlyphName> = {
  receipt: 'receipt',
  payment_slip: 'cash-multiple',
  delivery_slip: 'truck-delivery',
  return_slip: 'package-variant-remove',
  final_receipt: 'file-document-check',
};

/** The sections of a template, in the order of the builder. */
export const templateSections = [
  'HEADER',
  'LOGO',
  'BUSINESS_INFO',
  'CUSTOMER_INFO',
  'SALE_INFO',
  'ITEMS_TABLE',
  'PAYMENT_SUMMARY',
  'DELIVERY_SUMMARY',
  'RETURN_SUMMARY',
  'SIGNATURE',
  'QR_CODE',
  'FOOTER_NOTE',
] as const;

export type TemplateSection = (typeof templateSections)[number];
