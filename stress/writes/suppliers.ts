/*
 * Describes writes between a business and its suppliers, seen from both sides: orders, shipments,
 * invoices, ratings, connections, messages and catalogues. Entries on one order share orderPage,
 * which finds an order by its status, so each needs such an order in the data. The others open a
 * list or a form and choose by visible labels, some of which contain a price or a count.
 */
import type { PurchaseOrderStatus } from '@/records/purchase-order';
import { SupplierCatalogBrowsePage } from '@/suppliers/catalogue/catalog-browse-page';
import { SupplierCatalogManagePage } from '@/suppliers/catalogue/catalog-manage-page';
import { SupplierCustomersPage } from '@/suppliers/customers/supplier-customers-page';
import { SupplierPublicPage } from '@/suppliers/directory/supplier-public-page';
import { SupplierMessagesPage } from '@/suppliers/messages/messages-page';
import { SupplierThreadPage } from '@/suppliers/messages/thread-page';
import { PurchaseOrderDetailPage } from '@/suppliers/order/purchase-order-detail-page';
import { PurchaseOrdersPage } from '@/suppliers/orders-list/purchase-orders-page';
import { SupplierProfilePage } from '@/suppliers/profile/supplier-profile-page';
import type { Write } from './play';

/**
 * The supplier whose orders are looked up and whose catalogue is browsed below.
 */
const BALOGUN = 13;

const orderPage = (wanted: PurchaseOrderStatus, supplier = BALOGUN): Pick<Write, 'page' | 'params'> => ({
  page: PurchaseOrderDetailPage,
  // Takes the first order of this supplier with the wanted status. After a write has moved that
  // order on, the next lookup finds another one, or gives undefined when none is left.
  params: ({ purchaseOrders }) => ({
    poId: purchaseOrders.find((order) => order.status === wanted && order.supplier === supplier)?.id,
  }),
});

export const suppliers: Write[] = [
  {
    name: 'a purchase order',
    as: 'manager',
    page: PurchaseOrdersPage,
    enter: async ({ press }) => {
      await press('New purchase order');
      await press('Supplier');
      await press('Balogun Wholesale');
      await press('Catalog item');
      // The label holds the price as well as the name and colour, so a change of price in the data
      // breaks this press.
      await press('Melamine plate · White (950.00)');
    },
    press: ['Create draft'],
    call: /^POST .*\/purchase-orders\/$/,
    done: ({ purchaseOrders }) => purchaseOrders.all().length,
    record: { in: 'purchaseOrders', corrected: { status: 'submitted' }, other: ({ type }) => type('Quantity', '48') },
  },
  {
    name: 'an order is submitted',
    as: 'owner',
    ...orderPage('draft'),
    press: ['Submit order'],
    call: /^POST .*\/status\/$/,
    // Counts orders by their new status, because submitting adds no row.
    done: ({ purchaseOrders }) => purchaseOrders.filter(({ status }) => status === 'submitted').length,
    isChange: true,
  },
  {
    name: 'a shipment',
    as: 'supplier',
    ...orderPage('preparing'),
    press: ['Create shipment'],
    call: /^POST .*\/shipments\/$/,
    done: ({ shipments }) => shipments.all().length,
    isChange: true,
  },
  {
    name: 'an invoice',
    as: 'supplier',
    ...orderPage('preparing'),
    press: ['Issue invoice'],
    call: /^POST .*\/invoices\/$/,
    done: ({ invoices }) => invoices.all().length,
  },
  {
    name: 'a rating',
    as: 'owner',
    ...orderPage('completed'),
    enter: ({ press }) => press('Rate supplier'),
    press: ['Submit rating'],
    call: /^POST .*\/ratings\/$/,
    done: ({ supplierRatings }) => supplierRatings.all().length,
  },
  {
    name: 'a connection is asked for',
    as: 'owner',
    page: SupplierPublicPage,
    // Picks a public supplier that is not organization 11 and has no relationship yet, whatever
    // its status and whoever the customer. Once a request has been sent to one, the next lookup
    // passes on to another.
    params: ({ supplierProfiles, relationships }) => ({
      orgId: supplierProfiles.find(
        ({ organization, visibility }) =>
          visibility === 'public' &&
          organization !== 11 &&
          !relationships.find(({ supplier }) => supplier === organization),
      )?.organization,
    }),
    enter: async ({ press, type }) => {
      await press('Request connection');
      await type('Message (optional)', 'Good day.');
    },
    press: ['Send request'],
    call: /^POST .*\/relationships\/$/,
    done: ({ relationships }) => relationships.all().length,
    isChange: true,
  },
  {
    name: 'a connection is accepted',
    as: 'supplier',
    page: SupplierCustomersPage,
    press: ['Accept Surulere Corner Shop'],
    call: /^POST .*\/accept\/$/,
    // The connection exists already as a request from the customer named in the button, so the
    // status is counted, not the rows.
    done: ({ relationships }) => relationships.filter(({ status }) => status === 'accepted').length,
    isChange: true,
  },
  {
    name: 'a conversation',
    as: 'owner',
    page: SupplierMessagesPage,
    // Fills in no subject; the other record does, and that makes it differ from the first.
    enter: async ({ press }) => {
      await press('New conversation');
      await press('Connection');
      await press('Balogun Wholesale (supplier)');
    },
    press: ['Start'],
    call: /^POST .*\/threads\/$/,
    done: ({ threads }) => threads.all().length,
    record: { in: 'threads', other: { Subject: 'Lace' } },
  },
  {
    name: 'a message',
    as: 'owner',
    page: SupplierThreadPage,
    // Opens the first conversation in the table, whichever it is, since the message is counted
    // over all of them.
    params: ({ threads }) => ({ threadId: threads.all()[0]?.id }),
    enter: ({ type }) => type('Message', 'Thank you!'),
    press: ['Send'],
    call: /^POST .*\/messages\/$/,
    done: ({ threadMessages }) => threadMessages.all().length,
    isChange: true,
    record: { in: 'threadMessages', isOne: true, other: { Message: 'Good night!' } },
  },
  {
    name: 'goods are offered',
    as: 'supplier',
    page: SupplierCatalogManagePage,
    // Empties the catalogue so that the goods chosen below are not on offer yet and the count
    // starts from 0.
    prepare: ({ catalogItems }) => catalogItems.clear(),
    // The product comes first, because the variants to choose from are those of the product.
    enter: async ({ type, press }) => {
      await press('Product');
      await press('Guinea brocade');
      await press('Variant');
      await press(/5 yd/);
      await type('Wholesale price', '41000');
    },
    press: ['Publish to catalog'],
    call: /^POST .*\/catalog\/$/,
    // The price is compared as text, just as it was typed, so a value such as 41000.00 would not
    // match.
    done: ({ catalogItems }) => catalogItems.filter(({ supplier_price }) => supplier_price === '41000').length,
    record: { in: 'catalogItems', isOne: true, corrected: { supplier_price: '4100' } },
  },
  {
    name: 'goods of a catalogue are imported',
    as: 'owner',
    page: SupplierCatalogBrowsePage,
    params: () => ({ supplierOrgId: BALOGUN }),
    // Ticks a single item, and the number in Import (1) is the number ticked. A second item would
    // change that label.
    enter: async ({ press, type }) => {
      await type('Markup %', '12.5');
      await press(/5 yd · Wholesale/);
    },
    press: ['Import (1)'],
    call: /^POST .*\/catalog\/import\/$/,
    done: ({ catalogImports }) => catalogImports.all().length,
    record: { in: 'catalogImports' },
  },
  {
    name: 'a business becomes a supplier',
    as: 'owner',
    page: SupplierProfilePage,
    // The list of business types takes several choices and is closed before the button beneath it
    // is pressed.
    enter: async ({ press }) => {
      await press('Select business types');
      await press('Wholesale');
      await press('Close');
    },
    press: ['Become a supplier'],
    call: /^POST .*\/supplier-profile\/$/,
    // Becoming a supplier adds a profile, so the owner's business must not have one beforehand.
    done: ({ supplierProfiles }) => supplierProfiles.all().length,
    isChange: true,
  },
];
