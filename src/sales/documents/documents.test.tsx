import { useLocalSearchParams } from 'expo-router';
import jsQR from 'jsqr';
import type { Sale } from '@/records/sale';
import type { RenderSnapshot, SaleDocument } from '@/records/sale-document';
import { createBackend, openPage } from '@/testing/open-page';
import { signedIn } from '../../../dev-backend/testing';
import { useSaleDetail } from '../queries';
import { readSale } from '../read-sale';
import { prepareDocument } from './document-content';
import { buildDocumentHtml } from './document-html';
import { DocumentsSection } from './documents-section';
import { pageSizeDims, resolvePageSize } from './page-sizes';
import { paperOf, rollLength } from './page-style';
import { sectionsOf } from './sections';

const LINK = 'https://receipts.acme.example/r/3f2504e0-4f89-41d3-9a0c-0305e82c3301';

const item = (id: number, more = {}) => ({
  id,
  title: `Cup ${id}`,
  product_title: 'Cup',
  quantity: 3,
  price: 10,
  ...more,
});
const liveSale = readSale({
  id: 9,
  sale_ref: 'S-9',
  total_price: 2000,
  items: [1, 2, 3].map((id) => item(id)),
} as never);

type Issued = Partial<Omit<SaleDocument, 'template'>> & { template?: object; snapshot?: object };

/** A document as the backend sends it, with a snapshot of its own. */
function issued({ template, snapshot, ...document }: Issued = {}): SaleDocument {
  const render_snapshot = { version: 1, template, ...snapshot } as RenderSnapshot;
  const rest = { id: 1, generated_at: '', qr_enabled: false, qr_data: '', template: null, ...document };
  return { document_type: 'receipt', payment_ids: [], delivery_ids: [], return_ids: [], render_snapshot, ...rest };
}
const content = (document: Issued, sale: Sale = liveSale) => prepareDocument(issued(document), sale, {});

test.each([
  [' a4 ', 'A4'],
  ['LETTER', 'letter'],
  ['Thermal80', 'thermal_80'],
  ['thermal58', 'thermal_58'],
  ['legal', 'thermal_80'],
  ['constructor', 'thermal_80'],
  [undefined, 'thermal_80'],
])('the page size %j is %s', (size, key) => expect(resolvePageSize(size)).toBe(key));

test('a custom page without a height is as long as a till roll', () => {
  const { width, height } = pageSizeDims({ page_size: 'custom', custom_width: '100', custom_height: '' });
  expect([width, height].map(Math.round)).toEqual([378, 1123]);
});

test('a till roll is as long as its content', () => {
  const template = { page_size: 'thermal_80', sections: Array(8).fill('SIGNATURE') };
  const roll = content({ template, snapshot: { payments: [{ id: 1 }] } });
  expect(rollLength(roll)).toBe(226);
  expect(rollLength({ ...roll, sale: { ...liveSale, items: [] } })).toBe(190);
  expect(rollLength({ ...roll, sale: { ...liveSale, items: Array(200).fill(liveSale.items[0]) } })).toBe(2000);
  const wordy = { ...liveSale, items: liveSale.items.map((line) => ({ ...line, title: 'With gold '.repeat(6) })) };
  expect(rollLength({ ...roll, sale: wordy })).toBe(226 + 3 * 8);
  const settings = { size: 'thermal_80', height: 226 };
  expect(paperOf({ ...settings, orientation: 'landscape' }).rule).toBe('226mm 80mm');
});

test('typed and stored values can’t change the markup or style of the printed page', () => {
  const evil = '</style><script>alert("x")</script>';
  const names = `${evil} O'Neill & قميص 🍵`;
  const sections = ['HEADER', 'LOGO', 'BUSINESS_INFO', 'CUSTOMER_INFO', 'ITEMS_TABLE', 'FOOTER_NOTE', evil];
  const snapshot = {
    sale: { sale_ref: names, customer: { full_name: names }, items: [item(1, { title: names, quantity: evil })] },
    organization: { name: names, email: names, logo: `"${names}`, brand_color: `red;}${evil}` },
  };
  for (const page_size of [evil, 'custom', 'a4']) {
    const sizes = { page_size, orientation: evil, custom_width: `9mm;}${evil}`, custom_height: evil };
    const page = buildDocumentHtml(content({ template: { ...sizes, sections, footer_note: names }, snapshot }));
    expect(page.match(/<(script|\/style|style)/g)).toEqual(['<style', '</style']);
    expect(page).toMatch(page_size === 'custom' ? '{ size: 80mm 297mm; margin' : '{ size: A4 portrait; margin');
    expect(page).toContain('&lt;/script&gt; O&#039;Neill &amp; قميص 🍵</h2>');
  }
});

/** Reads the code of a printed page, and says how much darker than the ground its squares are. */
function scan(page: string) {
  const picture = /src="data:image\/svg\+xml;charset=utf-8,([^"]*)"/.exec(page)?.[1] ?? '';
  const svg = decodeURIComponent(picture.replaceAll('&#039;', "'"));
  const units = Number(/viewBox="0 0 (\d+)/.exec(svg)?.[1]);
  const [ground = [], dark = []] = [...svg.matchAll(/fill="#(..)(..)(..)"/g)].map(([, ...digits]) =>
    digits.map((pair) => Number.parseInt(pair, 16)),
  );
  const size = units * 4;
  const pixels = new Uint8ClampedArray(size * size * 4).fill(255);
  const paint = (x: number, y: number, color: number[]) => pixels.set(color, (y * size + x) * 4);
  for (let at = 0; at < size * size; at += 1) paint(at % size, Math.floor(at / size), ground);
  for (const [, x, y] of svg.matchAll(/M(\d+) (\d+)h1/g)) {
    for (let at = 0; at < 16; at += 1) paint(Number(x) * 4 + (at % 4), Number(y) * 4 + Math.floor(at / 4), dark);
  }
  const light = ([red = 0, green = 0, blue = 0]: number[]) => 0.2126 * red + 0.7152 * green + 0.0722 * blue;
  return { text: jsQR(pixels, size, size)?.data, contrast: light(ground) - light(dark) };
}

test.each(['#1A237E', '#FFD54F', 'Lime', 'Indigo', 'no colour', ''])(
  'the printed code can be read on the brand colour %j, on a sheet and on a roll',
  (brand_color) => {
    for (const page_size of ['a4', 'thermal_58']) {
      const template = { page_size, sections: ['QR_CODE'] };
      const document = { template, qr_enabled: true, qr_data: LINK, snapshot: { organization: { brand_color } } };
      const { text, contrast } = scan(buildDocumentHtml(content(document)));
      expect(text).toBe(LINK);
      expect(contrast).toBeGreaterThan(125);
    }
  },
);

const lamp = { product_title: 'Lamp', title: 'Lamp Red' };

/** Three lamps were handed over, one of them came back; two cups and some money are still awaited. */
const FROZEN = {
  sale: {
    sale_ref: 'S-7',
    customer: { id: 1, full_name: 'Ada Obi', phone: '+2348030000001', address: '5 Allen Avenue' },
    items: [
      { id: 1, ...lamp, quantity: 3, price: 10_500, total_price: 31_500, delivered_qty: 3, returned_qty: 1 },
      { id: 2, product_title: 'Cup', title: 'Cup', quantity: 2, price: 400, reserved_qty: 2 },
    ],
    quantity: 5,
    delivered_qty: 3,
    total_price: 32_300,
    amount_paid: 21_000,
    amount_refunded: 500,
    net_quantity: 4,
    net_delivered: 2,
    net_price: 21_800,
  },
  organization: {
    name: 'Acme Stores',
    email: 'hello@acme.example',
    phone: '+2348030000002',
    store: { phone: '+2348030000003', address: { street: '12 Marina Road', city: 'lagos_island', state: 'LA' } },
  },
  payments: [
    { id: 1, amount: '20000' },
    { id: 2, amount: 500, type: 'sale_refund', prev_paid: 20_000 },
    { id: 3, amount: 1_000, prev_paid: 20_000, prev_refunded: 500 },
  ],
  deliveries: [
    { quantity: 2, items: [{ id: 1, quantity: 2, sale_item: { id: 1, ...lamp } }] },
    { quantity: 1, prev_delivered: 2, items: [{ id: 1, quantity: 1, sale_item: { id: 1, ...lamp } }] },
  ],
  returns: [
    { quantity: 1, items: [{ id: 1, quantity: 1, sale_item: { id: 1, ...lamp } }] },
    // No goods came back for this one.
    { status: 'rejected', quantity: 2, items: [{ id: 1, quantity: 2, sale_item: { id: 1, ...lamp } }] },
  ],
};

/** All that stands on a document, line by line. */
const textOf = (document: Issued) =>
  sectionsOf(content(document)).flatMap(({ section }): string[] => {
    if (section.kind === 'box') return section.blocks.flat().map(({ label, value }) => `${label} ${value}`.trim());
    if (section.kind === 'table') {
      return [...section.lines, ...section.totals].map((cells) => section.columns.map((name) => cells[name]).join(' '));
    }
    return Object.values(section).filter((text) => text && text !== section.kind);
  });

test('a document names the business, the customer and the goods, and its sums are those of its lines', () => {
  const sections = ['BUSINESS_INFO', 'CUSTOMER_INFO', 'ITEMS_TABLE'];
  expect(textOf({ template: { page_size: 'a4', sections }, snapshot: { ...FROZEN, payments: [] } })).toEqual([
    'Acme Stores',
    '12 Marina Road, Lagos Island, Lagos',
    'hello@acme.example | +2348030000003',
    'Purchase Receipt',
    'Name Ada Obi',
    'Phone +2348030000001',
    'Address 5 Allen Avenue',
    '1 Lamp  •  Red 2 2 10500.00 21000.00',
    '2 Cup 2 0 400.00 800.00',
    ' Total 4   21800.00',
    ' Paid    20500.00',
    ' Due    1300.00',
  ]);
});

const [, refund, last] = FROZEN.payments;
const SUMMARIES = ['PAYMENT_SUMMARY', 'DELIVERY_SUMMARY', 'RETURN_SUMMARY'];
const latestPayment = ['Paid Before 19500.00', 'Paid Now 1000.00', 'Total Paid 20500.00'];

test.each<[Issued['document_type'], object, string[]]>([
  [
    'payment_slip',
    { payments: [last], deliveries: [], returns: [] },
    ['Total Price 21800.00', ...latestPayment, 'Outstanding Balance 1300.00'],
  ],
  [
    'receipt',
    { payments: [last], deliveries: FROZEN.deliveries.slice(1), returns: [] },
    [
      ...['Total Price 21800.00', ...latestPayment, 'Outstanding Balance 1300.00'],
      ...['Lamp • Red 1', 'Total Items 5', 'Previously Delivered 2', 'Delivered Now 1', 'Total Delivered 3'],
    ],
  ],
  [
    'delivery_slip',
    { payments: [], deliveries: FROZEN.deliveries.slice(0, 1), returns: [] },
    ['Lamp • Red 2', 'Total Items 5', 'Previously Delivered 0', 'Delivered Now 2', 'Total Delivered 2'],
  ],
  [
    'return_slip',
    { payments: [refund], deliveries: [], returns: [{ ...FROZEN.returns[0], prev_returned: 4 }] },
    [
      ...['Total Price 21800.00', 'Payments Received 0.00', 'Refunded 500.00', 'Net Paid 0.00'],
      ...['Outstanding Balance 1300.00', 'Lamp • Red 1', 'Total Delivered 3', 'Returned Before 4', 'Returned Now 1'],
      ...['Total Returned 5', 'Refunded 500.00'],
    ],
  ],
  [
    'final_receipt',
    {},
    [
      ...['Total Price 21800.00', 'Payments Received 21000.00', 'Refunded 500.00', 'Net Paid 20500.00'],
      ...['Outstanding Balance 1300.00', 'Lamp • Red 3', 'Total Items 5', 'Total Delivered 3', 'Remaining 2'],
      ...['Lamp • Red 1', 'Total Delivered 3', 'Returned Now 1', 'Total Returned 1', 'Refunded 500.00'],
    ],
  ],
  [
    'final_receipt',
    { sale: { payment_status: 'free', total_price: 90 }, payments: [], deliveries: [], returns: [] },
    ['Total Price 90.00', 'Payment Status Free', 'Total Paid 0.00', 'Outstanding Balance 0.00'],
  ],
])('the figures of a %s agree with each other', (document_type, covered, lines) => {
  expect(textOf({ document_type, template: { sections: SUMMARIES }, snapshot: { ...FROZEN, ...covered } })).toEqual(
    lines,
  );
});

test('a payment slip names what is left of the total after its payments', () => {
  const payments = [
    { id: 1, amount: 500, prev_paid: 1000 },
    { id: 2, amount: 200 },
  ];
  const template = { sections: ['PAYMENT_SUMMARY'] };
  expect(textOf({ document_type: 'payment_slip', template, snapshot: { payments } }).slice(-2)).toEqual([
    'Total Paid 1700.00',
    'Outstanding Balance 300.00',
  ]);
});

function Documents() {
  const { data: sale } = useSaleDetail(Number(useLocalSearchParams().saleId), 101);
  return sale ? <DocumentsSection sale={sale} /> : null;
}

function completedSale(backend = createBackend()) {
  const row = backend.data.sales.where('store', 101)[0];
  if (!row) throw new Error('There is no sale');
  return { backend, saleId: row.id };
}

test('a final receipt is issued once and never changes', async () => {
  const { backend, saleId } = completedSale();
  const [template] = backend.data.receiptTemplates.all();
  backend.data.receiptTemplates.insert({ ...template, doc_type: 'final_receipt', footer_note: 'Come again' } as never);
  const page = await openPage(Documents, { as: 'manager', backend, params: { saleId } });
  await page.see('No documents generated yet.');
  backend.setFaults([{ method: 'POST', path: '/sales/*/documents/', drop: 'reply', times: 1 }]);
  await page.press('Generate');
  await page.doubleTap('Final Receipt');
  await page.see(/^Final Receipt$/);
  expect(backend.data.documents.where('sale', saleId)).toHaveLength(1);

  for (const organization of backend.data.organizations.all()) organization.name = 'Another name';
  for (const { id } of backend.data.receiptTemplates.all()) backend.data.receiptTemplates.remove(id);
  await page.restart();
  await page.press('Show Final Receipt');
  await page.see('Acme Stores');
  await page.see('Come again');
});

test('a document without a snapshot shows its payments in the preview but not in print', async () => {
  const { backend, saleId } = completedSale();
  const cashier = signedIn(backend, 'manager');
  await cashier.call('POST', `/sales/${saleId}/documents/`, { document_type: 'final_receipt' });
  const [document] = backend.data.documents.all();
  if (!document) throw new Error('There is no document');
  document.render_snapshot = null;
  const page = await openPage(Documents, { as: 'manager', backend, params: { saleId } });
  await page.press('Show Final Receipt');
  await page.see('PAYMENT SUMMARY');
  expect(buildDocumentHtml(prepareDocument(document, liveSale, {}))).not.toContain('PAYMENT SUMMARY');
});
