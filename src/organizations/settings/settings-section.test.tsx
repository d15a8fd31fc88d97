import { fireEvent, screen } from '@testing-library/react-native';
import { TabbedPage } from '@/pages/tabbed-page';
import { createBackend, openPage } from '@/testing/open-page';
import { SettingsSection } from './settings-section';

const ACME = 11;
const settingsPath = '/organizations/*/settings/';

const Policies = () => {
  const section = (
    <SettingsSection org={{ id: ACME, name: 'Acme' }} onDeleteOrganization={() => {}} onSaved={() => {}} />
  );
  return <TabbedPage title="Organization" tabs={[{ label: 'settings', content: section }]} />;
};

const address = () => screen.getByLabelText('Receipt verification base URL');
const changes = (backend: ReturnType<typeof createBackend>) =>
  backend.calls.filter(({ method }) => method === 'PATCH').map(({ body }) => body);

test('a refused address stays in its field', async () => {
  const page = await openPage(Policies, { as: 'owner' });
  await page.type('Receipt verification base URL', 'http://receipts.example');
  await page.press('Save verification URL');
  await page.see('Invalid verification URL');
  expect(changes(page.backend)).toEqual([]);

  await page.type('Receipt verification base URL', ' HTTPS://receipts.example ');
  page.backend.setFaults([
    { method: 'PATCH', path: settingsPath, times: 1, status: 400, body: { detail: 'Nobody answers there.' } },
  ]);
  await page.press('Save verification URL');
  await page.see('Nobody answers there.');
  expect(address().props.value).toBe(' HTTPS://receipts.example ');
  expect(changes(page.backend)).toEqual([{ receipt_verification_base_url: 'HTTPS://receipts.example' }]);
  await page.press('Save verification URL');
  await page.see('Receipt verification URL updated.');
  expect(address().props.value).toBe('HTTPS://receipts.example');
});

test('a typed value stays while another setting is saved', async () => {
  const page = await openPage(Policies, { as: 'owner' });
  await page.type('Receipt verification base URL', 'https://mine.example');
  await page.type('Warning threshold', '35');
  await page.press('Save expiry thresholds');
  await page.see('Expiry thresholds updated.');
  expect(address().props.value).toBe('https://mine.example');
  expect(page.backend.data.organizations.get(ACME)?.settings).toMatchObject({ expiry_warning_threshold: 35 });
});

test('thresholds can’t be saved before they have loaded, and a stored zero stays a zero', async () => {
  const backend = createBackend();
  Object.assign(backend.data.organizations.get(ACME)?.settings ?? {}, {
    expiry_warning_threshold: 0,
    expiry_critical_threshold: 0,
  });
  backend.setFaults([{ method: 'GET', path: settingsPath, status: 404, times: 1 }]);
  const page = await openPage(Policies, { as: 'owner', backend });
  await page.see('Danger Zone');
  await page.see('This could not be found.');
  expect(screen.queryByText('Save expiry thresholds')).toBeNull();
  await page.restart();
  await page.see('Save expiry thresholds');
  expect(screen.getByLabelText('Warning threshold').props.value).toBe('0');
  await fireEvent.press(screen.getByText('Save expiry thresholds'));
  expect(changes(backend)).toEqual([]);
});

test('a retention period is chosen and saved', async () => {
  const backend = createBackend();
  const settings = backend.data.organizations.get(ACME)?.settings;
  Object.assign(settings ?? {}, { auto_cleanup_old_sales: true, sales_retention_days: 1095 });
  const page = await openPage(Policies, { as: 'owner', backend });
  await page.press('3M');
  await page.press('Save retention days');
  await page.see('Sales retention period updated.');
  await page.see('Sales older than 3 months are eligible for cleanup.');
  expect(settings?.sales_retention_days).toBe(90);
});
