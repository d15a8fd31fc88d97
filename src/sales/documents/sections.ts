import { sumOf } from '@/core/formats/lists';
import { roundMoney } from '@/core/formats/money';
import { capitalizeStr, getCityLabel } from '@/core/formats/text';
import { getStateLabel } from '@/core/tables/nigeria-states';
import type { SaleItem, SaleRecordItem } from '@/records/sale';
import { itemName, waitingUnits } from '../sale-facts';
import type { DocumentContent } from './document-content';
import type { TemplateSection } from './document-types';
import { formatIssueDate, money } from './figures';
import { contentWidth, pageSizeDims } from './page-sizes';

/** `printed` replaces the value on paper. */
export type Row = { label: string; value: string; printed?: string };

/** The page width in pixels above which a column shows. */
const COLUMNS = { SN: 400, ITEMS: 300, QUANTITY: 500, DELIVERED: 300, UNIT: 400, TOTAL: 300 };
export type Column = keyof typeof COLUMNS;
export type Cells = Partial<Record<Column, string>>;

/** The content of a section, both for the screen and for paper. */
export type Section =
  | { kind: 'heading'; date: string; reference: string }
  | { kind: 'logo'; address: string }
  | { kind: 'business'; name: string; address: string; contacts: string; title: string }
  | { kind: 'rows'; rows: Row[] }
  /** Blocks of rows with a line between them, in a frame. */
  | { kind: 'box'; title: string; blocks: Row[][] }
  | { kind: 'table'; columns: Column[]; lines: Cells[]; totals: Cells[] }
  | { kind: 'code'; value: string; size: number }
  | { kind: 'note'; text: string };

/** Returns null for an empty section. */
type Renderer = (content: DocumentContent, title: string) => Section | null;

const sum = <Item>(items: Item[], figure: (item: Item) => number) => roundMoney(sumOf(items, figure));
const atLeastZero = (value: number) => Math.max(0, roundMoney(value));
const box = (title: string, ...blocks: Row[][]): Section => ({
  kind: 'box',
  title,
  blocks: blocks.filter(({ length }) => length > 0),
});
const row = (label: string, value: string | number): Row => ({ label, value: String(value) });

const headerSection: Renderer = ({ issuedAt, sale }) => ({
  kind: 'heading',
  date: `Date: ${formatIssueDate(issuedAt)}`,
  reference: `Ref: ${sale.sale_ref || '-'}`,
});

const logoSection: Renderer = ({ logo }) => (logo ? { kind: 'logo', address: logo } : null);

const businessInfoSection: Renderer = ({ organization, title }) => {
  const { phone, address } = organization.store ?? {};
  const place = [address?.street, getCityLabel(address?.city), getStateLabel(address?.state ?? '')];
  return {
    kind: 'business',
    name: organization.name || 'Business Name',
    address: place.filter(Boolean).join(', '),
    contacts: [organization.email, phone || organization.phone].filter(Boolean).join(' | '),
    title: title === 'Receipt' ? 'Purchase Receipt' : title,
  };
};

const customerInfoSection: Renderer = ({ sale: { customer } }, title) => {
  if (!customer) return null;
  const { full_name, phone, address } = customer;
  const known = [row('Phone', phone ?? ''), row('Address', address ?? '')].filter(({ value }) => value);
  return box(title, [row('Name', full_name || 'Guest Customer'), ...known]);
};

const saleInfoSection: Renderer = ({ sale }) => ({
  kind: 'rows',
  rows: [
    row('Sale Status', capitalizeStr(sale.status)),
    row('Payment Status', capitalizeStr(sale.payment_status)),
    row('Fulfillment', capitalizeStr(sale.fulfillment_status)),
  ],
});

/** Receipts and slips are about one record, other documents about the whole sale. */
const isOfOneRecord = ({ type }: DocumentContent, slip: 'payment_slip' | 'delivery_slip') =>
  type === 'receipt' || type === slip;

/** The sums before and after the payments of a receipt or payment slip. */
function afterPayment(content: DocumentContent) {
  const { sale, payments } = content;
  const [first] = payments;
  if (!first || !isOfOneRecord(content, 'payment_slip')) return null;
  const before = roundMoney(first.prev_paid - first.prev_refunded);
  const now = sum(payments, ({ amount }) => amount);
  const paid = roundMoney(before + now);
  return { before, now, paid, due: atLeastZero(sale.net_price - paid) };
}

const itemsTableSection: Renderer = (content, title) => {
  const { sale, template } = content;
  const width = contentWidth(template);
  const columns = (Object.keys(COLUMNS) as Column[]).filter((column) => width > COLUMNS[column]);
  const kept = ({ quantity, returned_qty }: SaleItem) => atLeastZero(quantity - returned_qty);
  const { net_quantity, net_delivered, net_paid, amount_due } = sale;

  if (columns.length === 0) {
    const counted = (label: string, count: number) => ({ ...row(label, count), printed: money(count) });
    const lines = sale.items.map((item) => ({
      label: `${itemName(item)} x ${kept(item)}`,
      value: '',
      printed: String(kept(item)),
    }));
    const totals = [
      counted('Total quantity', net_quantity),
      counted('Total delivered', net_delivered),
      row('Total price', money(sale.net_price)),
      row('Paid', money(net_paid)),
      row('Due', money(amount_due)),
    ];
    return box(title, lines, totals);
  }

  const hasQuantities = columns.includes('QUANTITY');
  const lines = sale.items.map((item, index): Cells => {
    const name = itemName(item, '  •  ');
    return {
      SN: String(index + 1),
      ITEMS: hasQuantities ? name : `${name} x ${kept(item)}`,
      QUANTITY: String(kept(item)),
      DELIVERED: String(atLeastZero(item.delivered_qty - item.returned_qty)),
      UNIT: money(item.price),
      TOTAL: money(item.price * kept(item)),
    };
  });
  const total = hasQuantities ? 'Total' : `Total ${net_quantity} ${net_quantity > 1 ? 'items' : 'item'}`;
  const totals = [
    { ITEMS: total, QUANTITY: String(net_quantity), TOTAL: money(sale.net_price) },
    { ITEMS: 'Paid', TOTAL: money(net_paid) },
    { ITEMS: 'Due', TOTAL: money(amount_due) },
  ];
  return { kind: 'table', columns, lines, totals };
};

const refundsOf = ({ payments }: DocumentContent) =>
  sum(payments, ({ type, amount }) => (type === 'sale_refund' ? amount : 0));

const paymentSummary: Renderer = (content, title) => {
  const { sale, payments } = content;
  const price = row('Total Price', money(sale.net_price));
  const outstanding = (value: number) => row('Outstanding Balance', money(value));

  if (sale.payment_status === 'free') {
    return box(title, [price, row('Payment Status', 'Free'), row('Total Paid', money(0)), outstanding(0)]);
  }
  if (!payments.length) return null;
  const after = afterPayment(content);
  if (after) {
    return box(title, [
      price,
      row('Paid Before', money(after.before)),
      row('Paid Now', money(after.now)),
      row('Total Paid', money(after.paid)),
      outstanding(after.due),
    ]);
  }
  const refunded = refundsOf(content);
  const received = sum(payments, ({ type, amount }) => (type === 'sale_refund' ? 0 : amount));
  const paid = atLeastZero(received - refunded);
  return box(title, [
    price,
    row('Payments Received', money(received)),
    row('Refunded', money(refunded)),
    row('Net Paid', money(paid)),
    outstanding(sale.amount_due),
  ]);
};

/** The moved units per line of the sale, summed over all records. */
function movedLines(records: { items: SaleRecordItem[] }[]): Row[] {
  const lines = new Map<number, { label: string; quantity: number }>();
  for (const { id, quantity, sale_item } of records.flatMap(({ items }) => items)) {
    const line = lines.get(sale_item.id || id) ?? { label: itemName(sale_item), quantity: 0 };
    lines.set(sale_item.id || id, { ...line, quantity: line.quantity + quantity });
  }
  return [...lines.values()].map(({ label, quantity }) => row(label, quantity));
}

const deliverySummary: Renderer = (content, title) => {
  const { sale, deliveries } = content;
  const [first] = deliveries;
  if (!first) return null;
  const now = sum(deliveries, ({ quantity }) => quantity);
  const items = row('Total Items', sale.quantity);
  const figures = isOfOneRecord(content, 'delivery_slip')
    ? [
        items,
        row('Previously Delivered', first.prev_delivered),
        row('Delivered Now', now),
        row('Total Delivered', first.prev_delivered + now),
      ]
    : [items, row('Total Delivered', now), row('Remaining', waitingUnits(sale))];
  return box(title, movedLines(deliveries), figures);
};

const returnSummary: Renderer = (content, title) => {
  const { type, sale, returns } = content;
  const [first] = returns;
  if (!first) return null;
  const before = type === 'return_slip' && returns.length === 1 ? first.prev_returned : 0;
  const now = sum(returns, ({ quantity }) => quantity);
  const refunded = refundsOf(content);
  const figures = [
    row('Total Delivered', sale.delivered_qty),
    ...(before > 0 ? [row('Returned Before', before)] : []),
    row('Returned Now', now),
    row('Total Returned', before + now),
    ...(refunded > 0 ? [row('Refunded', money(refunded))] : []),
  ];
  return box(title, movedLines(returns), figures);
};

/** Larger on a roll: till printers have coarse dots. */
const qrSection: Renderer = ({ code, template }) =>
  code ? { kind: 'code', value: code, size: pageSizeDims(template).width > 500 ? 56 : 72 } : null;

const noteSection: Renderer = ({ template }) =>
  template.footer_note ? { kind: 'note', text: template.footer_note } : null;

const rendererRegistry: Record<TemplateSection, Renderer> = {
  HEADER: headerSection,
  LOGO: logoSection,
  BUSINESS_INFO: businessInfoSection,
  CUSTOMER_INFO: customerInfoSection,
  SALE_INFO: saleInfoSection,
  ITEMS_TABLE: itemsTableSection,
  PAYMENT_SUMMARY: paymentSummary,
  DELIVERY_SUMMARY: deliverySummary,
  RETURN_SUMMARY: returnSummary,
  SIGNATURE: () => null,
  QR_CODE: qrSection,
  FOOTER_NOTE: noteSection,
};

const isSection = (id: string): id is TemplateSection => Object.hasOwn(rendererRegistry, id);

/** The sections of a document in order, without empty ones. */
export const sectionsOf = (content: DocumentContent) =>
  content.template.sections.filter(isSection).flatMap((id) => {
    const section = rendererRegistry[id](content, id.replaceAll('_', ' '));
    return section ? [{ id, section }] : [];
  });
