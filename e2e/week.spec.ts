/*
 * Runs five users at once against one backend and checks that their pages agree. An order, a
 * delivery, several sales, a return, an exchange, an expense and a payout change the data step by
 * step. `booksOf` then works out the expected figures from the single rows, and the owner's Home,
 * history, insights and assistant are compared with them. The steps rely on each other: later ones
 * use the stock, the sale reference and the open pages left by earlier ones. Backend and browsers
 * share a shifted clock.
 */
import type { Page } from '@playwright/test';
import type { Backend } from '../dev-backend/backend';
import { dayIn, daysAfter } from '../dev-backend/core/days';
import { sum } from '../dev-backend/core/money';
import { revenueOf } from '../dev-backend/sales/figures';
import { saleTotals } from '../dev-backend/sales/totals';
import { balanceOf } from '../dev-backend/wallet/books';
import { back, button, choose, expect, field, figure, newPhone, openProfile, seen, signIn, tab, test } from './journey';

/**
 * The id of the store whose books are checked, and the time zone that decides to which day a sale
 * belongs.
 */
const [MAIN, LAGOS] = [101, 'Africa/Lagos'];
const BASIN = /^Enamel basin - 30 cm/;

/**
 * Writes an amount the way the pages do, with at most two decimals and no padding: 12500.5 becomes
 * "₦12,500.5" and 10000 becomes "₦10,000".
 */
const money = (amount: number) => `₦${amount.toLocaleString('en', { maximumFractionDigits: 2 })}`;

/** It is noon in Lagos, so that no day ends during the test. */
const ahead = Date.parse(`${dayIn(LAGOS, Date.now())}T12:00:00+01:00`) - Date.now();

// The shift is fixed once and the clock keeps running. At 09:30 in Lagos it is two and a half
// hours forward, at 18:00 six hours back, so either way the test starts at about noon.
test.use({ backend: { clock: () => Date.now() + ahead } });

async function arrive(page: Page, name: string, { clock }: Backend) {
  // The browser clock has to be set before the app loads. Otherwise the page and the backend could
  // disagree about which day is today.
  await page.clock.install({ time: clock() });
  await signIn(page, name);
  return page;
}

async function openBasin(page: Page) {
  // Leaves the page of the basin open. `sell` starts from there, and so does the cart sale of the
  // cashier later on.
  await tab(page, 'Sell').click();
  await page.getByPlaceholder('Search products').fill('enamel basin');
  await button(page, BASIN).click();
}

/** Enters the units and the kind of payment. */
async function sell(page: Page, units: number, payment: 'Paid' | 'Partial') {
  await field(page, 'Enter Unit Quantity').fill(String(units));
  await button(page, 'Sell now').click();
  await button(page, 'Skip').click();
  await button(page, `Mark Sale As ${payment}`).click();
}

/** Completes the sale and returns its reference. */
async function finish(page: Page, end: 'Complete Sale' | 'Create Partial Sale') {
  await button(page, 'Continue').click();
  await button(page, end).click();
  // The reference is shown on the closing page of the sale, so it must be read before that page is
  // closed.
  const reference = await seen(page, /^S-\d+$/).innerText();
  await button(page, 'Close').click();
  return reference;
}

/** Opens the page that a notification tells about. */
async function openNews(page: Page, news: RegExp) {
  await button(page, /^Notifications/).click();
  await button(page, news).click();
}

/** The figures of the last 30 days in the first store, from its sales and expenses one by one. */
function booksOf({ data, clock }: Backend) {
  const today = dayIn(LAGOS, clock());
  // Today counts as one of the 30 days, hence 29 days back: on 30 June the range starts on 1 June.
  // Days are written as year, month and day, so comparing them as text gives their order.
  const isRecent = (day: string) => day >= daysAfter(today, -29);
  // The moment of a sale is turned into a day in Lagos first. A sale at 23:30 UTC already belongs
  // to the next day there.
  const sales = data.sales.where('store', MAIN).filter(({ sold_at }) => isRecent(dayIn(LAGOS, sold_at)));
  const totals = sales.map((sale) => {
    const figures = saleTotals(data, sale);
    return { ...figures, revenue: revenueOf(sale, figures), day: dayIn(LAGOS, sale.sold_at) };
  });
  const soldToday = totals.filter(({ day }) => day === today);
  // An expense without a store is counted for the main one, and pending or rejected expenses are
  // left out. The date is already a day and needs no conversion.
  const expenses = data.expenses.filter(
    ({ store, status, expense_date }) => (store ?? MAIN) === MAIN && status === 'approved' && isRecent(expense_date),
  );
  // `made` counts the sales in any state, while `pending` and `completed` pick one state each. The
  // amount kept today is the money paid less refunds, so a sale on credit adds its deposit there
  // and not its full price.
  return {
    made: sales.length,
    pending: totals.filter(({ status }) => status === 'active').length,
    completed: totals.filter(({ status }) => status === 'completed').length,
    revenue: money(sum(totals, (sale) => sale.revenue)),
    spent: money(sum(expenses, ({ amount }) => amount)),
    today: { made: soldToday.length, kept: money(sum(soldToday, (sale) => sale.amount_paid - sale.amount_refunded)) },
  };
}

/** Home counts every sale, including open and returned ones. */
async function expectSales(page: Page, backend: Backend) {
  const { made, pending } = booksOf(backend);
  // The texts of neighbouring elements are joined without spaces: 12 sales with 3 pending read
  // "Sales made123Pending".
  await expect(figure(page, 'Sales made')).toContainText(`Sales made${made}${pending}Pending`);
}

test('a week in two shops: all pages show the same figures', async ({ page: owner, browser, server }) => {
  // Five apps at once need more time on a busy machine.
  test.slow();
  const { data, findMistakes } = server.backend;
  // Opens a further phone for each of the other users, so that sessions and storage stay apart.
  const arriveToo = async (name: string) => arrive(await newPhone(browser), name, server.backend);
  // One after the other, since a busy machine is too slow for five starts at once.
  await arrive(owner, 'owner', server.backend);
  const manager = await arriveToo('manager');
  const cashier = await arriveToo('cashier');
  const supplier = await arriveToo('supplier');
  const affiliate = await arriveToo('affiliate');

  await test.step('the owner orders basins, the supplier sends them', async () => {
    await openProfile(owner);
    await button(owner, /^Suppliers/).click();
    await button(owner, /^Purchase orders/).click();
    // This order is already in the data as a draft, so the owner has only to submit it.
    await button(owner, /^PO-0010/).click();
    await button(owner, 'Submit order').click();
    await expect(seen(owner, 'Submitted')).toBeVisible();
    await back(owner, 3);
    await tab(owner, 'Home').click();

    await openNews(supplier, /PO-0010 is submitted/);
    await button(supplier, 'Approve').click();
    await button(supplier, 'Create shipment').click();
    await expect(seen(supplier, 'Dispatched')).toBeVisible();
  });

  await test.step('some of them arrive, and both sides count the same', async () => {
    await openNews(owner, /PO-0010 is dispatched/);
    // 20 of the 30 ordered basins arrive. These are the goods that the sales below draw on.
    await field(owner, 'Receive qty of Enamel basin 30 cm').fill('20');
    await button(owner, 'Receive remaining stock').click();
    await expect(seen(owner, /Received 20 · Remaining 10/)).toBeVisible();
    await back(owner, 2);
    // Marking the delivery updates the supplier's page too, which must then show the owner's count
    // without a separate refresh.
    await button(supplier, 'Mark delivered').click();
    await expect(seen(supplier, /Received 20 · Remaining 10/)).toBeVisible();
  });

  // The reference is kept because the return and the exchange below have to find this very sale in
  // the history.
  const sold = await test.step('the cashier sells four basins for cash', async () => {
    await openBasin(cashier);
    await sell(cashier, 4, 'Paid');
    return finish(cashier, 'Complete Sale');
  });

  await test.step('the cashier sells a cart while the manager sells on credit, and the owner sees it on Home', async () => {
    const sellCart = async () => {
      // The cashier is still on the page of the basin after the last sale, so nothing is searched
      // again.
      await field(cashier, 'Enter Unit Quantity').fill('3');
      await button(cashier, 'Add to cart').click();
      await button(cashier, 'Skip').click();
      await seen(cashier, 'Add to new cart').click();
      await button(cashier, /^Cart, 3/).click();
      await cashier.getByRole('checkbox').filter({ visible: true }).last().click();
      await button(cashier, 'Confirm sale').click();
      await button(cashier, 'Mark Sale As Paid').click();
      await finish(cashier, 'Complete Sale');
    };
    const sellOnCredit = async () => {
      await openBasin(manager);
      await sell(manager, 10, 'Partial');
      await manager.getByPlaceholder('Enter amount deposited').fill('10000');
      await finish(manager, 'Create Partial Sale');
    };
    // Both sales run at the same time and take basins from the stock, 3 in the cart and 10 on
    // credit. Neither may disturb the other's figures.
    await Promise.all([sellCart(), sellOnCredit()]);
    // Home was loaded before these sales and has to be refreshed before it is compared with the
    // books.
    await button(owner, 'Refresh').click();
    await expectSales(owner, server.backend);
  });

  await test.step('one basin comes back, another is exchanged', async () => {
    await tab(manager, 'History').click();
    await button(manager, new RegExp(sold)).click();
    await button(manager, 'View Sale Details').click();
    await button(manager, 'Process returns/refunds').click();
    await manager.getByRole('checkbox', { name: /^Enamel basin/ }).click();
    // One of the four basins goes back. The exchange afterwards works on the same sale, which
    // still has three.
    await field(manager, 'Returned qty').fill('1');
    await button(manager, 'Next').click();
    await button(manager, /^Due back/).click();
    await button(manager, 'Next').click();
    // The word has to be typed before the reversal can be processed.
    await manager.getByPlaceholder('REVERSE').fill('REVERSE');
    await button(manager, 'Process reverse').click();
    await button(manager, 'Exchange items').click();
    await manager.getByRole('checkbox', { name: /^Enamel basin/ }).click();
    await manager.getByRole('combobox', { name: /^Add replacement variant/ }).click();
    await field(manager, 'Search product variant').fill('enamel basin');
    await button(manager, /^Enamel basin 40 cm/).click();
    await button(manager, 'Add replacement').click();
    await button(manager, 'Confirm exchange').click();
    // The exchange creates a sale of its own, which then takes part in the counts of `booksOf`.
    await expect(seen(manager, /^Replacement sale/)).toBeVisible();
    await back(manager);
  });

  await test.step('the manager buys diesel, the owner approves it', async () => {
    await tab(manager, 'Home').click();
    await button(manager, 'Add Expense').click();
    await field(manager, 'Title').fill('Diesel');
    // The half naira checks that decimals survive up to the insights and the assistant.
    await field(manager, 'Amount').fill('12500.5');
    await choose(manager, 'Category', 'Electricity and fuel');
    await button(manager, 'Record expense').click();
    await expect(button(manager, /^Diesel.*Pending/)).toBeVisible();
    await openNews(owner, /Diesel/);
    await button(owner, 'Approve').click();
    await expect(seen(owner, 'Approved and locked')).toBeVisible();
    await back(owner, 2);
    // The row is found by its amount and not by its status, because the manager's list may still
    // show the expense as pending. After opening it and going back, the list must say Approved.
    await button(manager, /^Diesel.*12,500/).click();
    await expect(seen(manager, 'Approved and locked')).toBeVisible();
    await back(manager);
    await expect(button(manager, /^Diesel.*Approved.*12,500/)).toBeVisible();
  });

  await test.step('the affiliate has a commission paid out', async () => {
    await button(affiliate, 'My Wallet').click();
    await button(affiliate, 'Withdraw').click();
    await field(affiliate, 'Amount').fill('2000');
    await button(affiliate, 'Submit').click();
    await expect(seen(affiliate, '₦1,970')).toBeVisible();
    // The balance is read from the books after the payout is visible. Read earlier, it would still
    // include the 2,000.
    const left = money(balanceOf(data, data.users.find(({ email }) => email.startsWith('affiliate'))?.id ?? 0));
    await expect(seen(affiliate, left)).toBeVisible();
    await back(affiliate);
    await expect(figure(affiliate, 'Available Balance')).toContainText(left);
    await back(affiliate);
    await expect(figure(affiliate, 'Withdrawable')).toContainText(left);
  });

  await test.step('the manager moves to the other shop, and finds its goods where a basin of the first lay open', async () => {
    await back(manager);
    await openProfile(manager);
    await button(manager, /^Assigned store/).click();
    await manager.getByRole('checkbox', { name: 'Annex' }).click();
    await button(manager, 'Switch').click();
    await expect(seen(manager, 'You have switched to Annex.')).toBeVisible();
    await tab(manager, 'Sell').click();
    // The Sell tab last showed the basin of the first shop. After the switch it must list goods of
    // Annex instead.
    await expect(button(manager, /^Hand-woven aso oke/)).toBeVisible();
  });

  await test.step('Home, the history, the insights and the assistant say the same', async () => {
    // The books are worked out here, after the last change to the data, so one set of figures
    // serves all the pages that follow.
    const books = booksOf(server.backend);
    await expectSales(owner, server.backend);
    await tab(owner, 'History').click();
    await button(owner, /^Date Range/).click();
    await seen(owner, 'Today').click();
    await expect(seen(owner, `Total sales: ${books.today.made}`)).toBeVisible();
    // The history is limited to today and shows the money kept, whereas the insights below show
    // the revenue of 30 days.
    await expect(seen(owner, books.today.kept)).toBeVisible();
    await tab(owner, 'Home').click();
    await button(owner, 'View Insights').click();
    const sections = {
      Overview: { Revenue: books.revenue, Sales: String(books.completed) },
      Sales: { 'Net revenue': books.revenue, 'Completed sales': String(books.completed) },
      Finance: { Revenue: books.revenue },
      Expenses: { 'Approved expenses': books.spent },
    };
    for (const [section, figures] of Object.entries(sections)) {
      await button(owner, section).click();
      for (const [label, value] of Object.entries(figures)) {
        // The whole text must match, label and value joined. With 12 completed sales, "Sales12"
        // passes but "Sales120" does not.
        await expect(figure(owner, label)).toHaveText(`${label}${value}`);
      }
    }
    await back(owner);
    await button(owner, 'Ask Kelvaro').click();
    for (const [question, answer] of [
      ['What did I sell in the last 30 days?', `You sold ${books.completed} times`],
      ['What were my expenses in the last 30 days?', `You spent ${books.spent}`],
    ] as const) {
      await field(owner, 'Ask Kelvaro AI').fill(question);
      await button(owner, 'Send').click();
      await expect(owner.getByText(answer)).toBeVisible();
    }
  });

  // Matching pages could still share a wrong total, so the backend also checks its own data at the
  // end.
  expect(findMistakes()).toEqual([]);
});
