/*
 * Plays a supplier and a buyer on two phones, from the connection request through catalog, order,
 * delivery and invoice to the rating. Each side acts on its own page and the other then opens a
 * notification or refreshes to see the result. The buyer's stock is checked at 0, 5 and 10 plates,
 * and lost answers in between must not change the count. The steps share one backend and depend on
 * their order.
 */
import type { Page } from '@playwright/test';
import { back, button, choose, expect, field, figure, newPhone, openProfile, seen, signIn, tab, test } from './journey';

async function openSuppliers(page: Page) {
  await openProfile(page);
  await button(page, /^Suppliers/).click();
}

/** Reloads the page to see what the other business has done. */
async function refresh(page: Page, news: string | RegExp) {
  // The news must be absent first. Otherwise a text that was already there would pass without the
  // refresh having brought anything.
  await expect(seen(page, news)).toBeHidden();
  await button(page, 'Refresh').click();
  await expect(seen(page, news)).toBeVisible();
}

/** Looks for the plates in the store. */
async function openPlates(page: Page) {
  // This search is made once, before the first `expectStock`, which goes to the Store tab and
  // expects the plates to be listed there without searching again.
  await tab(page, 'Store').click();
  await page
    .getByRole('tab', { name: /^products/i })
    .last()
    .click();
  await page.getByPlaceholder('Search product', { exact: true }).fill('melamine');
}

/** Checks the number of white plates on every page that shows it. */
async function expectStock(page: Page, units: number) {
  await tab(page, 'Store').click();
  // The dot before the number keeps the match exact: with 5 units, "· 5 units" fits but "· 15
  // units" does not.
  await button(page, new RegExp(`^Melamine plate .* · ${units} units`)).click();
  await button(page, `White In Stock: ${units}`).click();
  await expect(seen(page, `${units} pcs`)).toBeVisible();
  await back(page, 2);
  await tab(page, 'Sell').click();
  await page.getByPlaceholder('Search products').fill('melamine');
  await button(page, 'Melamine plate - White').click();
  await expect(figure(page, 'Available After Sale')).toContainText(String(units));
  await back(page);
}

test('two businesses trade from the first request to the rating, and the goods are counted once', async ({
  page: supplier,
  browser,
  server,
}) => {
  const { data, findMistakes, setFaults } = server.backend;
  // Without the connections of the demo business.
  const { supplierProfiles, relationships, catalogItems, catalogImports, purchaseOrders } = data;
  // These tables are emptied before anyone signs in, so neither app starts with an old connection,
  // catalog or order. The later checks rely on it, such as the single relationship and the order
  // found by /^PO-/ alone.
  for (const rows of [supplierProfiles, relationships, catalogItems, catalogImports, purchaseOrders]) {
    rows.removeWhere(() => true);
  }
  const buyer = await newPhone(browser);
  await signIn(supplier, 'supplier');
  await signIn(buyer, 'owner');

  await openSuppliers(supplier);
  await button(supplier, /^Become a supplier/).click();
  await supplier.getByRole('combobox', { name: /^Business types/ }).click();
  await supplier.getByRole('checkbox', { name: 'Wholesale' }).click();
  await button(supplier, 'Close').click();
  await button(supplier, 'Become a supplier').click();
  await expect(button(supplier, /^Supplier catalog/)).toBeVisible();

  await openSuppliers(buyer);
  await button(buyer, /^Find suppliers/).click();
  await button(buyer, /^Balogun Wholesale/).click();
  await button(buyer, 'Request connection').click();
  await field(buyer, 'Message (optional)').fill('Two shops in Lagos.');
  await button(buyer, 'Send request').dblclick();
  await expect(seen(buyer, 'Request sent')).toBeVisible();
  // The double click on "Send request" must leave one relationship.
  expect(relationships.all()).toHaveLength(1);

  await button(supplier, /^Notifications/).click();
  await button(supplier, /Acme Stores would like to buy from you/).click();
  await expect(seen(supplier, 'Two shops in Lagos.')).toBeVisible();
  await button(supplier, 'Accept Acme Stores').click();
  await expect(seen(supplier, 'No pending connection requests.')).toBeVisible();
  await back(supplier, 2);

  await button(supplier, /^Supplier catalog/).click();
  for (const [product, variant] of [
    ['Melamine plate', 'White'],
    ['Melamine plate', 'Blue'],
    ['Vacuum flask', '500 mL'],
  ] as const) {
    await choose(supplier, 'Product', product);
    await choose(supplier, 'Variant', variant);
    await button(supplier, 'Publish to catalog').click();
    // Waiting for the enabled button and for the new entry keeps one publication from running into
    // the next. The buyer later imports exactly these three variants.
    await expect(button(supplier, 'Publish to catalog')).toBeEnabled();
    await expect(seen(supplier, new RegExp(`^${variant} `))).toBeVisible();
  }
  await back(supplier);

  await button(buyer, 'Browse catalog').click();
  await buyer.getByRole('combobox', { name: 'Products to import' }).click();
  await buyer.getByRole('checkbox', { name: 'Select all' }).click();
  await button(buyer, 'Done').click();
  await button(buyer, 'Import (3)').click();
  await expect(seen(buyer, 'Imported')).toBeVisible();
  await back(buyer, 4);

  await openPlates(buyer);
  // Importing catalog items creates the products but brings no goods, so the count starts at 0.
  await expectStock(buyer, 0);

  await openSuppliers(buyer);
  await button(buyer, /^Purchase orders/).click();
  await button(buyer, 'New purchase order').click();
  await choose(buyer, 'Supplier', 'Balogun Wholesale');
  await choose(buyer, 'Catalog item', /^Melamine plate · White/);
  await field(buyer, 'Quantity').fill('10');
  await button(buyer, 'Create draft').click();
  await button(buyer, 'Submit order').click();
  await expect(seen(buyer, 'Submitted')).toBeVisible();

  await button(supplier, /^Purchase orders/).click();
  await button(supplier, 'As supplier').click();
  await button(supplier, /^PO-/).click();
  // The buyer's page stays on the order, so each step of the supplier is checked there before the
  // next one. The pattern covers the whole text, which keeps "Approve" from passing for
  // "Approved".
  for (const [step, status] of [
    ['Approve', 'Approved'],
    ['Start preparing', 'Preparing'],
    ['Create shipment', 'Dispatched'],
  ] as const) {
    await button(supplier, step).click();
    await expect(seen(supplier, status)).toBeVisible();
    await refresh(buyer, new RegExp(`^${status}$`, 'i'));
  }

  // The first half arrives, but the answers get lost. The next press must not count it again.
  setFaults([{ method: 'POST', path: '/organizations/*/purchase-orders/*/receive/', drop: 'reply', times: 2 }]);
  // The backend handles the receipt but two answers are dropped. The page therefore reports that
  // no answer came, although the order already shows 5 received and 5 remaining. A further press
  // gets its answer, and the stock must then be 5, not 10.
  await field(buyer, 'Receive qty').fill('5');
  await button(buyer, 'Receive remaining stock').dblclick();
  await expect(seen(buyer, /^No answer came/)).toBeVisible();
  await expect(seen(buyer, /Received 5 · Remaining 5/)).toBeVisible();
  await button(buyer, 'Receive remaining stock').click();
  await expect(seen(buyer, 'Stock updated from this purchase order.')).toBeVisible();
  await back(buyer, 3);
  await expectStock(buyer, 5);
  await refresh(supplier, /Received 5 · Remaining 5/);
  // Delivery is marked while 5 plates are still open, so receiving has to remain possible
  // afterwards.
  await button(supplier, 'Mark delivered').click();
  await expect(seen(supplier, 'Delivered')).toBeVisible();

  await openSuppliers(buyer);
  await button(buyer, /^Purchase orders/).click();
  await button(buyer, /^PO-/).click();
  await expect(seen(buyer, 'Delivered')).toBeVisible();
  // No quantity is entered this time. The order must reach 10, so this press has to take the
  // remaining 5.
  await button(buyer, 'Receive remaining stock').click();
  await expect(seen(buyer, /Received 10/)).toBeVisible();
  await button(buyer, 'Mark completed').click();
  await expect(seen(buyer, 'Completed')).toBeVisible();
  await refresh(supplier, 'Completed');
  await button(supplier, 'Issue invoice').click();
  await expect(seen(supplier, /^INV-.* · open · 5700/)).toBeVisible();
  await button(buyer, 'Rate supplier').click();
  // Pricing is the one score that is chosen. The stored rating must have 3 for it and 5 for
  // delivery, which was left untouched.
  await choose(buyer, 'Pricing', '3 stars');
  await button(buyer, 'Submit rating').click();
  await expect(seen(buyer, 'Rating submitted.')).toBeVisible();
  await back(buyer, 3);
  await expectStock(buyer, 10);

  expect(data.invoices.all()).toHaveLength(1);
  // The ratings were not emptied at the start, so the newest row is the one to compare.
  expect(data.supplierRatings.all().at(-1)).toMatchObject({ delivery: 5, pricing: 3 });
  // The backend's own check of its data must find nothing after the whole trade.
  expect(findMistakes()).toEqual([]);
});
