/*
 * Plays the app through on a simulated phone: a test starts a phone, finds controls by their text
 * or label, and checks the drawn texts, the requests to the phone or the backend's data. The
 * phone's time moves only when a test lets it, through the waits inside press, type, open and
 * goBack or through pass. A bare tap takes no time, so quick fingers are a tap followed by a short
 * pass.
 */
import { expect, test } from '@playwright/test';
import { startPhone } from './phone';

test('a sale is made and its receipt printed', async () => {
  const phone = await startPhone();
  await phone.press('Sell', /^S • Available/);
  await phone.type('Enter Unit Quantity', '3');
  await phone.press('Sell now', 'Ngozi', 'Continue', 'Continue', 'Complete Sale', 'View sale details');
  await phone.press('Generate', 'Final Receipt', 'Actions for Final Receipt', 'Print');
  // requests() empties its list as it returns it, so these are all the requests since the start,
  // in order.
  expect(phone.requests()).toEqual(['make a PDF', 'print']);
  expect(phone.backend.findMistakes()).toEqual([]);
  expect(phone.errors()).toEqual([]);
});

test('a tapped notification starts the app on its page', async () => {
  // The phone gives back the same objects that it works with, so the second phone goes on with the
  // data and storage of the first, like a restart.
  const { backend, storage, secrets } = await startPhone();
  const customerId = String(backend.data.customers.where('store', 101)[0]?.id);
  const tappedNotification = { route: '/org/customers/[customerId]', params: { customerId } };
  const phone = await startPhone({ backend, storage, secrets, tappedNotification });
  expect(phone.texts()).toContain('Total spent');
});

test('"back" closes a sheet before it leaves the page', async () => {
  const phone = await startPhone();
  await phone.open('/org/manager/product/variant/30001');
  await phone.press(/^Receive stock/);
  expect(phone.texts()).toContain('Stock quantity');
  await phone.goBack();
  expect(phone.texts()).not.toContain('Stock quantity');
  expect(phone.texts()).toContain('View Stock Batches');
  await phone.goBack();
  expect(phone.texts()).not.toContain('View Stock Batches');
});

test('the second half of a double tap presses nothing that has just opened', async () => {
  const phone = await startPhone();
  const countCustomers = () => phone.backend.data.customers.all().length;
  const before = countCustomers();
  await phone.open('/org/customers');
  await phone.press('Ngozi');
  // A tap throws if its control isn't there. The second one therefore also proves that the
  // question was already open after 50 ms.
  phone.tap('Delete customer');
  await phone.pass(50);
  // The question has opened under the finger.
  phone.tap(/^Delete$/);
  await phone.pass(1000);
  expect(countCustomers()).toBe(before);
  // The same button works a second later, so only the timing kept the earlier tap from deleting.
  await phone.press(/^Delete$/);
  expect(countCustomers()).toBe(before - 1);
});

test('six quick taps on "+" count as six, on its icon and beside it', async () => {
  const phone = await startPhone();
  await phone.press('Sell', /^S • Available/);
  // Three taps hit the icon and three land beside it, 150 ms apart, with changes of place in both
  // directions.
  for (const isOnIcon of [true, false, false, true, false, true]) {
    phone.tap('More Enter Unit Quantity', isOnIcon);
    await phone.pass(150);
  }
  expect(phone.valueOf('Enter Unit Quantity')).toBe('6');
});

test('a page that throws leaves the rest of the app open', async () => {
  const phone = await startPhone();
  // The request itself succeeds with status 200, so the failure comes only when the page uses the
  // content.
  phone.backend.setFaults([{ path: '/policies/terms', status: 200, body: { title: 'Terms', content: {} } }]);
  await phone.open('/org/policy/terms');
  expect(phone.texts()).toContain("This page can't be shown");
  await phone.press('Home');
  expect(phone.texts()).toContain('Business Overview');
});

test("pages of each kind open without what the phone's engine lacks", async () => {
  const phone = await startPhone();
  // One phone opens all ten pages in turn. As errors() empties its list, an error is blamed on the
  // page that caused it.
  for (const [page, text] of Object.entries({
    'affiliate/share': 'Copy link',
    'history/sales/list': 'Expand all',
    'manager/ai': 'Beginning of conversation',
    'manager/expenses': 'Recurring Reminders',
    'manager/insights': 'Net profit',
    'manager/organization/receipt-templates': 'Till receipt',
    'manager/store/form': 'Select state',
    'policy/terms': 'Your records',
    scanner: 'Scanner',
    wallet: 'Recent Activity',
  })) {
    await phone.open(`/org/${page}`);
    expect(phone.texts()).toContain(text);
    expect(phone.errors()).toEqual([]);
  }
});
