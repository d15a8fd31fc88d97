import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { useLocalSearchParams } from 'expo-router';
import { routeId } from '@/core/requests/path-segment';
import { useSiteContext } from '@/core/session/site-context';
import { TabbedPage } from '@/pages/tabbed-page';
import { useSaleDetail } from '@/sales/queries';
import { createBackend, openPage } from '@/testing/open-page';
import { SettingsTab } from './settings-tab';

const MAIN = 101;

function Shop() {
  const till = useSiteContext().currentStore?.settings;
  const title = till?.customer_tracking_enabled ? 'Till asks who buys' : 'Till asks nobody';
  return <TabbedPage title={title} tabs={[{ label: 'settings', content: <SettingsTab storeId={MAIN} /> }]} />;
}

const flip = async (name: string) => fireEvent(await screen.findByLabelText(name), 'valueChange');
const isOn = (name: string) => screen.getByLabelText(name).props.on;
const stored = (backend: ReturnType<typeof createBackend>) => backend.data.stores.get(MAIN)?.settings;

/** Delays the reply to the first change, so that it arrives last and is out of date. */
function withLateFirstReply() {
  const backend = createBackend();
  let release = () => {};
  const released = new Promise<void>((resolve) => {
    release = resolve;
  });
  let changes = 0;
  const fetch: typeof backend.fetch = async (...call) => {
    const isFirst = call[1]?.method === 'PATCH' && ++changes === 1;
    const reply = await backend.fetch(...call);
    if (isFirst) await released;
    return reply;
  };
  return { backend: { ...backend, fetch }, release: () => release() };
}

test('switches show what is stored, whichever reply comes first, and the till follows them', async () => {
  const { backend, release } = withLateFirstReply();
  const page = await openPage(Shop, { as: 'owner', backend });
  await page.see('Till asks who buys');
  await flip('Enable customer profiling');
  await waitFor(() => expect(screen.queryByLabelText('Enable customer profiling')).toBeNull());
  await flip('Notify on new customer');
  await waitFor(() => expect(isOn('Notify on new customer')).toBe(true));
  expect(page.asked()).toContain(`PATCH /stores/${MAIN}/settings/`);
  release();
  await waitFor(() => expect(isOn('Enable customer profiling')).toBe(false));
  expect(isOn('Notify on new customer')).toBe(true);
  await page.see('Till asks nobody');
});

function SaleOfShop() {
  const takesReturns = useSaleDetail(routeId(useLocalSearchParams().sale)).data?.store.allow_sale_returns;
  const content = <SettingsTab storeId={MAIN} />;
  return <TabbedPage title={`Takes returns: ${takesReturns}`} tabs={[{ label: 'settings', content }]} />;
}

test('a sale that was loaded before follows the new rules', async () => {
  const backend = createBackend();
  const sale = backend.data.sales.find(({ store }) => store === MAIN)?.id;
  const page = await openPage(SaleOfShop, { as: 'owner', backend, params: { sale: String(sale) } });
  await page.see('Takes returns: true');
  await flip('Accept returns');
  await page.see('Takes returns: false');
});

test('after a lost answer the switch shows what is stored', async () => {
  const page = await openPage(Shop, { as: 'owner' });
  page.backend.setFaults([{ method: 'PATCH', path: '/stores/*/settings/', drop: 'reply', times: 1 }]);
  await flip('Enforce fix product price');
  await page.see(/^No answer came/);
  await waitFor(() => expect(isOn('Enforce fix product price')).toBe(true));
});

test('a refused change shows the stored value and names the setting', async () => {
  const page = await openPage(Shop, { as: 'owner' });
  const refusal = { detail: 'The report has no receiver.' };
  page.backend.setFaults([{ method: 'PATCH', path: '/stores/*/settings/', times: 1, status: 400, body: refusal }]);
  await flip('Notify daily close report');
  await page.see('Failed to update Notify daily close report: The report has no receiver.');
  expect(isOn('Notify daily close report')).toBe(false);
});

test("verification links can't be chosen before the organization has an address for them", async () => {
  const backend = createBackend();
  const organization = backend.data.organizations.find(({ slug }) => slug === 'acme-stores');
  Object.assign(organization?.settings ?? {}, { receipt_verification_base_url: '' });
  Object.assign(stored(backend) ?? {}, { qr_content_type: 'sale_ref' });
  const page = await openPage(Shop, { as: 'owner', backend });
  await page.press(/^Sale Ref is available/);
  await page.press(/^Verification URL/);
  await page.see('Verification URL not configured');
  expect(stored(backend)?.qr_content_type).toBe('sale_ref');
  expect(page.asked()).not.toContain(`PATCH /stores/${MAIN}/settings/`);
});
