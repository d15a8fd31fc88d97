/*
 * Describes, as data, how a user creates five kinds of record through the app's pages. Each entry
 * goes from a role and a page, through the steps that fill the form and the button that sends it,
 * to the request expected and a count of the records it left. The request patterns end at the
 * collection path, so a POST to a deeper path such as /expenses/7/ does not match.
 */
import { ExpenseFormRoute } from '@/expenses/form/expense-form-page';
import { ProductFormPage } from '@/products/form/product-form-page';
import { PurchaseOrdersPage } from '@/suppliers/orders-list/purchase-orders-page';
import { SupportPage } from '@/support/support-page';
import { OrganizationTeamWorkPage } from '@/workforce/tasks/team-work-page';
import type { Write } from './play';

export const writes: Write[] = [
  {
    name: 'an expense',
    as: 'owner',
    page: ExpenseFormRoute,
    enter: async ({ type, press }) => {
      await type('Title', 'Diesel');
      await type('Amount', '1250.50');
      await press('Category');
      await press('Transport');
    },
    press: ['Record expense'],
    call: /^POST .*\/expenses\/$/,
    // Finds the record by the title typed in enter, so both texts must change together. A count
    // tells nothing stored (0) from stored once (1) or twice (2).
    done: ({ expenses }) => expenses.filter(({ title }) => title === 'Diesel').length,
  },
  {
    name: 'a task',
    as: 'owner',
    page: OrganizationTeamWorkPage,
    enter: async ({ type, press }) => {
      await press('Select member');
      await press('Samuel Adeyemi');
      await type('Title', 'Wash the window');
    },
    press: ['Assign'],
    call: /^POST .*\/tasks\/$/,
    done: ({ tasks }) => tasks.filter(({ title }) => title === 'Wash the window').length,
  },
  {
    name: 'a support request',
    as: 'owner',
    page: SupportPage,
    enter: async ({ type }) => {
      await type('Subject', 'No receipt');
      await type('Message', 'The printer stays silent.');
    },
    press: ['Submit request'],
    call: /^POST .*\/requests\/$/,
    done: ({ supportRequests }) => supportRequests.filter(({ subject }) => subject === 'No receipt').length,
  },
  {
    name: 'a purchase order',
    as: 'manager',
    page: PurchaseOrdersPage,
    enter: async ({ press }) => {
      await press('New purchase order');
      await press('Supplier');
      await press('Balogun Wholesale');
      await press('Catalog item');
      // The label holds the item's name, variant and price, so changing any of these in the
      // catalog data breaks this step.
      await press('Melamine plate · White (950.00)');
    },
    press: ['Create draft'],
    call: /^POST .*\/purchase-orders\/$/,
    // Nothing entered marks this order as its own, so the count takes in every order, including
    // those there beforehand.
    done: ({ purchaseOrders }) => purchaseOrders.all().length,
  },
  {
    name: 'a product',
    as: 'manager',
    page: ProductFormPage,
    enter: async ({ device, type, press }) => {
      // The file is handed to the device first, so that it is there when Library is pressed.
      device.pickFile(new File(['picture'], 'rice.jpg', { type: 'image/jpeg' }));
      await press('Library');
      await type('Enter product title', 'Basmati');
      await press(/^Product category/);
      await press('Bags');
    },
    press: ['Create product'],
    call: /^POST .*\/products\/$/,
    done: ({ products }) => products.filter(({ title }) => title === 'Basmati').length,
  },
];
