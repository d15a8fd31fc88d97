import { expect, test } from '@playwright/test';
import { type Phone, readScript, startPhone } from './phone';
import type { Drawn } from './screen';

const MAIN = 101;
const lastSale = ({ backend }: Phone) => backend.data.sales.where('store', MAIN).at(-1)?.id;
const lastCustomer = ({ backend }: Phone) => backend.data.customers.where('store', MAIN).at(-1)?.id;
const SUBJECTS: Record<string, (phone: Phone) => number | undefined> = {
  ':sale': lastSale,
  ':customer': lastCustomer,
  ':member': ({ backend }) => backend.data.memberProfiles.all()[0]?.id,
  ':order': ({ backend }) => backend.data.purchaseOrders.find(({ status }) => status === 'delivered')?.id,
  ':thread': ({ backend }) => backend.data.threads.all()[0]?.id,
  ':request': ({ backend }) => backend.data.supportRequests.all()[0]?.id,
  ':commission': ({ backend }) => backend.data.commissions.all()[0]?.id,
};

// Without the page for sorting variants, whose animations run on a thread that this phone lacks.
const AREAS = {
  shop: 'pos pos/30001 store sales profile cart notifications scanner app-settings customers customers/:customer',
  past: 'history history/sales/list history/sales/:sale history/sales/scan history/activities affiliate affiliate/ai invitations',
  goods: 'product/20001 product/archives product/form product/import product/variant/30001 store/101 store/form',
  business:
    'organization organization/approvals organization/form organization/invitations ' +
    'organization/receipt-templates insights insights?section=sales&scope=organization',
  costs:
    'expenses expenses/list expenses/record expenses/settings expenses/more expenses/form expenses/categories ' +
    'expenses/vendors expenses/budgets expenses/recurring',
  trade:
    'suppliers suppliers/search suppliers/13 suppliers/catalog-browse?supplierOrgId=13 suppliers/profile ' +
    'suppliers/customers suppliers/orders suppliers/orders/:order suppliers/catalog suppliers/messages ' +
    'suppliers/messages/:thread',
  assistant: 'ai ai/recommendations ai/memory',
  staff:
    'organization/team-work organization/resignations organization/jobs organization/join-requests organization/page ' +
    'store/attendance member/:member',
  job: 'my-tasks leave-organization leave-organization-submitted',
  wallet:
    'wallet wallet/transactions wallet/withdrawals wallet/withdrawals/request wallet/bank-accounts ' +
    'wallet/bank-accounts/add wallet/settings wallet/notifications',
  help: 'support support/:request policy/terms',
  referrals:
    'affiliate/network affiliate/earnings affiliate/commissions/:commission affiliate/insights ' +
    'affiliate/achievements affiliate/campaign affiliate/share affiliate/profile',
};
/** The demo persons for pages that the owner can't open. */
const PEOPLE: Record<string, string> = { job: 'cashier', referrals: 'affiliate' };

for (const [area, paths] of Object.entries(AREAS)) {
  test(`every page of the ${area} draws, complains of nothing and asks for nothing that is refused`, async () => {
    const phone = await startPhone({ email: `${PEOPLE[area] ?? 'owner'}@acme.example` });
    expect(phone.mistakes()).toEqual([]);
    for (const path of paths.split(' ')) {
      const before = phone.countViews();
      const address = path.replace(/:\w+/, (subject) => String(SUBJECTS[subject]?.(phone)));
      await phone.open(`/org/${/goods|business|costs|trade|assistant|staff/.test(area) ? 'manager/' : ''}${address}`);
      // A tab may have been rendered in advance.
      expect(phone.countViews(), `${path} draws something`).toBeGreaterThanOrEqual(before);
      expect(phone.mistakes(), path).toEqual([]);
    }
  });
}

test('a sale is made, its receipt printed, and a part of it comes back', async () => {
  const phone = await startPhone();
  await phone.press('Sell', /^S • Available/);
  await phone.type('Enter Unit Quantity', '3');
  await phone.press('Sell now', 'Ngozi', 'Continue', 'Continue', 'Complete Sale', 'View sale details');
  await phone.press('Generate', 'Final Receipt', 'Actions for Final Receipt', 'Print');
  expect(phone.deeds()).toEqual(['make a PDF', 'print']);
  await phone.press('Process returns/refunds', /^Ankara maxi dress •/, 'Next');
  await phone.type('Refund amount', '19425');
  await phone.press('Next');
  await phone.type('REVERSE', 'REVERSE');
  await phone.press('Process reverse');
  expect(phone.texts()).toContain('Items returned & refund issued');
  expect(phone.backend.findMistakes()).toEqual([]);
  expect(phone.mistakes()).toEqual([]);
});

const isOpenTab = (name: string) => (view: Drawn) =>
  view.props.accessibilityLabel === name &&
  (view.props.accessibilityState as { selected?: boolean })?.selected === true;

test('"back" closes a sheet before it leaves the page', async () => {
  const phone = await startPhone();
  await phone.press('Store', /^products/, 'View >');
  await phone.goBack();
  expect(phone.find(isOpenTab('Store'))).toHaveLength(1);
});

test('the assistant opens from its button, and "back" returns to the page', async () => {
  const phone = await startPhone();
  await phone.press('Open AI assistant');
  expect(phone.texts()).toContain('Beginning of conversation');
  await phone.goBack();
  expect(phone.find(isOpenTab('Home'))).toHaveLength(1);
  expect(phone.mistakes()).toEqual([]);
});

test('a tapped notification opens its page in an app that was closed', async () => {
  const first = await startPhone();
  const { backend, storage, secrets } = first;
  const customerId = String(lastCustomer(first));
  const data = JSON.stringify({ route: '/org/customers/[customerId]', params: { customerId } });
  const content = { title: 'New customer', dataString: data };
  const request = { identifier: 'n1', trigger: { type: 'push' }, content };
  const tap = { actionIdentifier: 'default', notification: { date: 1, request } };
  const phone = await startPhone({
    backend,
    storage,
    secrets,
    prepare: (modules) => Object.assign(modules.ExpoNotificationsEmitter, { getLastNotificationResponse: () => tap }),
  });
  expect(phone.texts()).toContain('Total spent');
});

test('tapped links open above a half-filled form', async () => {
  const phone = await startPhone();
  await phone.open('/org/manager/store/form');
  await phone.type(/^Store name/, 'Lekki');
  const holds = (text: string) => phone.find(({ props }) => props.text === text || props.value === text).length;
  for (const [link, shows] of [
    [`/r/S-${lastSale(phone)}`, 'Verified Kelvaro receipt'],
    ['/nowhere/at/all', 'Page Not Found!'],
    ['/org/pos', 'All stock'],
    ['/org/customers', 'Customers'],
  ] as const) {
    await phone.open(link);
    expect(phone.texts()).toContain(shows);
    await phone.goBack();
    expect([link, holds('Lekki')]).toEqual([link, 1]);
  }
  await phone.open('/refer/KVRAD123');
  expect(holds('Lekki')).toBe(1);
  expect(phone.find(isOpenTab('Home'))).toHaveLength(1);
  expect(phone.mistakes()).toEqual([]);
});

test('the second tap of a double tap does nothing', async () => {
  const phone = await startPhone();
  const shows = (text: string) => phone.texts().includes(text);
  await phone.open('/org/customers');
  const [tapFirst, tapNext] = [phone.aim('Ngozi'), phone.aim('Uche Etim')];
  tapFirst();
  await phone.pass(0);
  // The finger was still on the list, but the app only gets the event now.
  tapNext();
  await phone.pass(1000);
  expect(phone.texts().filter((text) => text === 'Delete customer')).toHaveLength(1);

  // The question opens under the finger that pressed "Delete".
  phone.aim('Delete customer')();
  await phone.pass(50);
  phone.aim(/^Delete$/)();
  await phone.pass(1000);
  expect(phone.backend.data.customers.where('phone', '+2348035550118')).toHaveLength(1);
  await phone.press('Cancel');

  await phone.open('/org/manager/product/variant/30001');
  await phone.press(/^Receive stock/);
  const adjust = async () => {
    phone.aim(/^Adjust Stock/)();
    await phone.pass(500);
    return shows('Adjustment reason');
  };
  phone.aim('Close')();
  await phone.pass(50);
  expect(await adjust()).toBe(false);
  expect(await adjust()).toBe(true);
});

for (const page of [
  'pos/30001',
  'customers',
  'manager/product/form',
  'manager/store/form',
  'manager/organization/form',
])
  test(`the keyboard covers no field and no main button of ${page}`, async () => {
    const phone = await startPhone();
    const fields = () => phone.find(({ name }) => name === 'AndroidTextInput');
    const beneath = new Set(fields().map((path) => path.at(-1)?.tag));
    await phone.open(`/org/${page}`);
    await phone.showKeyboard();
    const own = fields().filter((path) => !beneath.has(path.at(-1)?.tag));
    expect(own.length).toBeGreaterThan(0);
    for (const path of own) expect(path.some(({ props }) => Number(props.marginBottom) >= 100)).toBe(true);
  });

test('printing or sharing a receipt does not lock the app', async () => {
  const phone = await startPhone({
    storage: { 'auth.biometric.preferences': JSON.stringify({ enabled: true, timeout: 'immediate' }) },
    prepare({ ExpoLocalAuthentication }) {
      const isThere = async () => true;
      Object.assign(ExpoLocalAuthentication, { hasHardwareAsync: isThere, isEnrolledAsync: isThere });
    },
  });
  await phone.open(`/org/history/sales/${lastSale(phone)}`);
  await phone.press('Generate', 'Final Receipt');
  for (const way of ['Print', 'Share']) {
    await phone.press('Actions for Final Receipt', way);
    await phone.pass(9000);
  }
  expect(phone.deeds()).toEqual(['make a PDF', 'print', 'make a PDF', 'share']);
});

test("a store's state and town are chosen from the app's own table", async () => {
  const phone = await startPhone();
  await phone.open('/org/manager/store/form');
  await phone.press('Select state', 'Abia', 'Select city', 'Amaigbo');
  expect(phone.texts()).toContain('Amaigbo');
  expect(phone.mistakes()).toEqual([]);
});

test('no table is too long for the engine or too large for a cheap phone', () => {
  // The engine loses an entry of lists with more than 65,535.
  const modules = readScript().split(/\n(?=__d\()/);
  expect(modules.filter((text) => text.length > 3_000_000).map((text) => text.slice(0, 200))).toEqual([]);
});
