import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { type Href, router } from 'expo-router';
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

test('an address is refused before or by the backend, and what was typed stays', async () => {
  const page = await openPage(Policies, { as: 'owner' });
  await page.type('Receipt verification base URL', 'http://receipts.example');
  await page.press('Save verification URL');
  await page.see('Invalid verification URL');
  expect(changes(page.backend)).toEqual([]);

  await page.type('Receipt verification base URL', ' HTTPS://receipts.example ');
  page.backend.setFaults([
    { method: 'PATCH', path: settingsPath, times: 1, status: 400, body: { detail: 'Nobody answers there.' } },
  ]);
  await page.doubleTap('Save verification URL');
  await page.see('Nobody answers there.');
  expect(address().props.value).toBe(' HTTPS://receipts.example ');
  expect(changes(page.backend)).toEqual([{ receipt_verification_base_url: 'HTTPS://receipts.example' }]);
  await page.press('Save verification URL');
  await page.see('Receipt verification URL updated.');
  expect(address().props.value).toBe('HTTPS://receipts.example');
});

test('what a colleague has changed meanwhile stays, and what both have changed is looked at first', async () => {
  const page = await openPage(Policies, { as: 'owner' });
  const settings = page.backend.data.organizations.get(ACME)?.settings;
  await page.type('Warning threshold', '35');
  Object.assign(settings ?? {}, { expiry_critical_threshold: 5 });
  await page.press('Save expiry thresholds');
  await page.see('Expiry thresholds updated.');
  expect(settings).toMatchObject({ expiry_warning_threshold: 35, expiry_critical_threshold: 5 });

  await page.type('Receipt verification base URL', 'https://mine.example');
  Object.assign(settings ?? {}, { receipt_verification_base_url: 'https://theirs.example' });
  await page.press('Save verification URL');
  await page.see('This was changed meanwhile. Look at it again before you change it.');
  await waitFor(() => expect(address().props.value).toBe('https://theirs.example'));
  expect(settings?.receipt_verification_base_url).toBe('https://theirs.example');
});

test('what is typed stays until it is saved, whatever is saved beside it', async () => {
  const page = await openPage(Policies, { as: 'owner' });
  await page.type('Receipt verification base URL', 'https://mine.example');
  await page.type('Warning threshold', '35');
  await page.press('Save expiry thresholds');
  await page.see('Expiry thresholds updated.');
  expect(address().props.value).toBe('https://mine.example');
  await page.type('Warning threshold', '40');
  await page.press('Save verification URL');
  await page.see('Receipt verification URL updated.');
  expect(screen.getByLabelText('Warning threshold').props.value).toBe('40');
});

test('what is being saved is not called unsaved, and nothing is asked any more once it is', async () => {
  const page = await openPage(Policies, { as: 'owner' });
  await page.type('Warning threshold', '35');
  await act(async () => router.replace('/elsewhere' as Href));
  await page.see('What you entered here will be forgotten.');
  await page.press('Cancel');
  const answer = page.holdReplies(`/organizations/${ACME}/settings/`);
  await page.press('Save expiry thresholds');
  await page.see('Saving...');
  await act(async () => router.replace('/elsewhere' as Href));
  await page.see('Leave before it is saved?');
  answer();
  await page.see('Expiry thresholds updated.');
  await waitFor(() => expect(screen.queryByText('Leave before it is saved?')).toBeNull());
});

test('thresholds that never loaded are not saved, and stored zeros are no defaults', async () => {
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

test('while a retention period is being saved, no other one can be chosen', async () => {
  const backend = createBackend();
  const settings = backend.data.organizations.get(ACME)?.settings;
  Object.assign(settings ?? {}, { auto_cleanup_old_sales: true, sales_retention_days: 1095 });
  const page = await openPage(Policies, { as: 'owner', backend });
  await page.press('3M');
  const answer = page.holdReplies(`/organizations/${ACME}/settings/`);
  await page.press('Save retention days');
  await page.see('Saving...');
  expect(screen.getByRole('button', { name: '3Y' })).toBeDisabled();
  answer();
  await page.see('Sales retention period updated.');
  await page.see('Sales older than 3 months are eligible for cleanup.');
  expect(settings?.sales_retention_days).toBe(90);
  expect(screen.getByRole('button', { name: '3Y' })).toBeEnabled();
});
