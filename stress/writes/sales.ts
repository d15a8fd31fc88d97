/*
 * Describes writes made from an existing sale, such as payments, deliveries, returns and
 * exchanges, and one change to a receipt template. The sale is not created here: saleIn searches
 * the backend's data for one in the fitting state, and onSale turns that into the role, page and
 * params that entries spread. The search runs whenever params is called, so a sale that an earlier
 * write has delivered or returned stops matching and another must take its place.
 */
import { SaleDetailContent } from '@/sales/detail/sale-detail-page';
import { ReceiptTemplateBuilderPage } from '@/sales/template-builder/receipt-template-builder-page';
import type { Backend } from '../../dev-backend/backend';
import { saleTotals } from '../../dev-backend/sales/totals';
import type { Write } from './play';

type Data = Backend['data'];

const STORE = 101;

/** The latest sale of two of a kind, and nothing else, whose goods wait for the customer or went along. */
function saleIn(data: Data, wanted: 'reserved' | 'delivered') {
  // Takes the last match in table order. The delivery state is worked out by saleTotals from the
  // data, not read from the row. A sale with any return is passed over, and it must have one line
  // with quantity 2; two lines of one unit each do not match.
  const sale = data.sales.where('store', STORE).findLast((row) => {
    const { fulfillment_status } = saleTotals(data, row);
    const isFree = data.returns.where('sale', row.id).length === 0;
    return isFree && fulfillment_status === wanted && row.items.length === 1 && row.items[0]?.quantity === 2;
  });
  // Stops here with a clear message, because otherwise the page would open without a sale and fail
  // later for a less obvious reason.
  if (!sale) throw new Error('There is no such sale.');
  return sale;
}

/**
 * The const assertion keeps the role as the literal type; widened to string it would not fit a
 * Write once spread.
 */
const onSale = (wanted: 'reserved' | 'delivered') => ({
  as: 'manager' as const,
  page: SaleDetailContent,
  params: (data: Data) => ({ saleId: saleIn(data, wanted).id, storeId: STORE }),
});

export const sales: Write[] = [
  {
    ...onSale('reserved'),
    name: 'a payment',
    enter: async ({ press, type }) => {
      await press('Add record');
      await press('Record payment');
      await type('Enter payment amount', '7');
    },
    press: ['Save record'],
    call: /^POST .*\/record\/$/,
    // The small odd amount marks the payment made here: 7 is counted, the other payment of 8 is
    // not.
    done: ({ payments }) => payments.filter(({ amount }) => amount === 7).length,
    record: { in: 'payments', other: { 'Enter payment amount': '8' } },
  },
  {
    ...onSale('reserved'),
    name: 'a delivery',
    enter: async ({ press }) => {
      await press('Add record');
      await press('Record delivery');
      await press(/^More /);
    },
    press: ['Save record'],
    call: /^POST .*\/record\/$/,
    done: ({ deliveries }) => deliveries.all().length,
    record: { in: 'deliveries' },
  },
  {
    ...onSale('delivered'),
    name: 'a return',
    // The amount typed here appears again in the label of the last button, Refund ₦7, so the two
    // must be changed together.
    enter: async ({ press, type }) => {
      await press('Process returns/refunds');
      await press(/Returnable/);
      await press('Next');
      await type('Refund amount', '7');
      await press('Next');
      await type('Type REVERSE to confirm', 'reverse');
    },
    press: ['Process reverse', 'Refund ₦7'],
    call: /^PATCH .*\/reverse\/$/,
    done: ({ returns }) => returns.all().length,
    record: { in: 'returns' },
  },
  {
    ...onSale('delivered'),
    name: 'an exchange',
    // Something dearer: otherwise the page asks about a refund.
    prepare: ({ variants }) => {
      // The first variant of the table becomes the replacement, and the steps below find it by the
      // same position.
      const [variant] = variants.all();
      variants.update(variant?.id ?? 0, { price: { cost: 1, initial: 900_000, final: 900_000 } });
    },
    enter: async ({ backend, press, type }) => {
      await press('Exchange items');
      await press(/Returnable/);
      await press('Add replacement variant');
      // Searching by barcode narrows the list to the variant that prepare made dear. The next
      // press then finds it by its price, so that pattern must match how 900000 is written on the
      // page.
      await type('Search product variant', backend.data.variants.all()[0]?.barcode ?? '');
      await press(/900,000/);
      await press('Add replacement');
    },
    press: ['Confirm exchange'],
    call: /^POST .*\/exchange\/$/,
    // An exchange shows up as a new sale, recognised by how its title begins.
    done: ({ sales }) => sales.filter(({ title }) => title.startsWith('Exchange of')).length,
    record: { in: 'sales' },
  },
  {
    name: 'a return is rejected on the page of its sale',
    as: 'manager',
    page: SaleDetailContent,
    // Starts from the return and opens the sale it belongs to. Without a pending return the sale
    // id is undefined.
    params: ({ returns }) => ({ saleId: returns.find(({ status }) => status === 'pending')?.sale, storeId: STORE }),
    press: ['Reject'],
    call: /^POST .*\/reject\/$/,
    done: ({ returns }) => returns.filter(({ status }) => status === 'rejected').length,
    isChange: true,
  },
  {
    name: 'a template is changed',
    as: 'owner',
    page: ReceiptTemplateBuilderPage,
    // Depends on a template named Till receipt being in the data, since the name is part of the
    // button's label.
    enter: async ({ press, type }) => {
      await press('Edit Till receipt');
      await type('Template name', 'Counter');
    },
    press: ['Save'],
    call: /^PATCH .*\/receipt-templates\/\d+\/$/,
    done: ({ receiptTemplates }) => receiptTemplates.filter(({ name }) => name === 'Counter').length,
    isChange: true,
  },
];
