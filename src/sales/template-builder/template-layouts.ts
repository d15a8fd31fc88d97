import type { ReceiptTemplate, SaleDocumentType } from '@/records/receipt-template';
import { templateSections } from '../documents/document-types';

/** The values of the form. Only a stored template has measures of its own. */
type TemplateDraft = Omit<ReceiptTemplate, 'id' | 'section_config'> & {
  footer_note: string;
  is_default: boolean;
};

export const docTypeOptions: { label: string; value: SaleDocumentType }[] = [
  { label: 'General Receipt', value: 'receipt' },
  { label: 'Delivery Slip', value: 'delivery_slip' },
  { label: 'Return Slip', value: 'return_slip' },
  { label: 'Payment Slip', value: 'payment_slip' },
  { label: 'Final Receipt', value: 'final_receipt' },
];

export const PAGE_SIZE_OPTIONS = [
  { label: 'A4 (210 x 297 mm)', value: 'a4' },
  { label: 'A5 (148 x 210 mm)', value: 'a5' },
  { label: 'Letter (8.5 x 11 in)', value: 'letter' },
  { label: 'Thermal 58mm (58 x 200 mm)', value: 'thermal_58' },
  { label: 'Thermal 80mm (80 x 200 mm)', value: 'thermal_80' },
];

export const ORIENTATION_OPTIONS = [
  { label: 'Portrait', value: 'portrait' },
  { label: 'Landscape', value: 'landscape' },
];

/** All sections but the signature, which documents don't draw yet. */
export const SELECTABLE_SECTIONS: string[] = templateSections.filter((id) => id !== 'SIGNATURE');

const TOP = ['HEADER', 'LOGO', 'BUSINESS_INFO', 'CUSTOMER_INFO'];
const WHOLE_SALE = [
  ...TOP,
  'SALE_INFO',
  'ITEMS_TABLE',
  'PAYMENT_SUMMARY',
  'DELIVERY_SUMMARY',
  'QR_CODE',
  'FOOTER_NOTE',
];

const defaultDocTypeSections: Record<SaleDocumentType, string[]> = {
  receipt: WHOLE_SALE,
  delivery_slip: [...TOP, 'DELIVERY_SUMMARY'],
  return_slip: [...TOP, 'RETURN_SUMMARY'],
  payment_slip: [...TOP, 'PAYMENT_SUMMARY', 'FOOTER_NOTE'],
  final_receipt: WHOLE_SALE,
};

/** Sections that can't be removed from a document type. */
const requiredDocTypeSections: Record<SaleDocumentType, string[]> = {
  receipt: ['PAYMENT_SUMMARY', 'DELIVERY_SUMMARY'],
  payment_slip: ['PAYMENT_SUMMARY'],
  delivery_slip: ['DELIVERY_SUMMARY'],
  return_slip: ['RETURN_SUMMARY'],
  final_receipt: ['PAYMENT_SUMMARY', 'DELIVERY_SUMMARY'],
};

const defaultDocTypePageSize: Record<SaleDocumentType, string> = {
  receipt: 'a5',
  delivery_slip: 'thermal_58',
  return_slip: 'thermal_58',
  payment_slip: 'thermal_58',
  final_receipt: 'thermal_80',
};

/** Shorter than the defaults of "receipt": a till roll has little room. */
const NEW_TEMPLATE: TemplateDraft = {
  name: '',
  doc_type: 'receipt',
  page_size: 'thermal_80',
  orientation: 'portrait',
  footer_note: '',
  is_default: false,
  sections: [...TOP, 'ITEMS_TABLE', 'PAYMENT_SUMMARY', 'QR_CODE', 'FOOTER_NOTE'],
};

/** The known sections of a stored list, each once. It may hold ids or records with an id. */
export function normalizeSections(stored: unknown): string[] {
  if (!Array.isArray(stored)) return [];
  const ids = stored.map((entry: string | { id?: string } | null) => (typeof entry === 'string' ? entry : entry?.id));
  return [...new Set(ids)].filter((id) => id !== undefined && SELECTABLE_SECTIONS.includes(id)) as string[];
}

export function draftOf(template?: ReceiptTemplate): TemplateDraft {
  if (!template) return NEW_TEMPLATE;
  const { custom_width, custom_height } = template;
  return {
    name: template.name || '',
    doc_type: template.doc_type || NEW_TEMPLATE.doc_type,
    page_size: template.page_size || NEW_TEMPLATE.page_size,
    orientation: template.orientation || NEW_TEMPLATE.orientation,
    footer_note: template.footer_note || '',
    is_default: Boolean(template.is_default),
    sections: normalizeSections(template.sections),
    ...(custom_width && { custom_width }),
    ...(custom_height && { custom_height }),
  };
}

/** A new document type resets the layout. Name and note stay. */
export const withType = (draft: TemplateDraft, doc_type: SaleDocumentType): TemplateDraft => ({
  ...draft,
  doc_type,
  sections: defaultDocTypeSections[doc_type],
  page_size: defaultDocTypePageSize[doc_type],
  orientation: 'portrait',
});

/** A stored template may have an unknown type. */
export const isRequired = (doc_type: SaleDocumentType, id: string) =>
  requiredDocTypeSections[doc_type]?.includes(id) ?? false;

export function toggleSection({ doc_type, sections }: TemplateDraft, id: string): string[] {
  if (!sections.includes(id)) return [...sections, id];
  return isRequired(doc_type, id) ? sections : sections.filter((other) => other !== id);
}

export function moveSection(sections: string[], id: string, direction: 'up' | 'down'): string[] {
  const from = sections.indexOf(id);
  const to = direction === 'up' ? from - 1 : from + 1;
  const other = sections[to];
  if (from < 0 || other === undefined) return sections;
  return sections.map((current, index) => (index === from ? other : index === to ? id : current));
}
