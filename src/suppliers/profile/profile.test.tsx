import { screen, waitFor } from '@testing-library/react-native';
import { createBackend, openPage } from '@/testing/open-page';
import { type CheckedField, type ProfileValues, profileValues, validateField } from './profile-values';
import { SupplierProfilePage } from './supplier-profile-page';

const BALOGUN = 13;
const profilePath = `/organizations/${BALOGUN}/supplier-profile/`;

const inviting = { visibility: 'invite_only' } as const;
test.each<[CheckedField, Partial<ProfileValues>, RegExp | undefined]>([
  ['about', { about: ` ${'a'.repeat(500)} ` }, undefined],
  ['about', { about: 'a'.repeat(501) }, /under 500/],
  ['website', { website: 'shop.example' }, /full URL/],
  ['website', { website: ' HTTP://shop.example ' }, undefined],
  ['website', { website: 'https://my shop.example' }, /full URL/],
  ['email', { email: 'orders@shop' }, /valid email/],
  ['minimum_order', { minimum_order: '-1' }, /negative/],
  ['lead_time_days', { lead_time_days: '0' }, undefined],
  ['lead_time_days', { lead_time_days: '1,000' }, undefined],
  ['lead_time_days', { lead_time_days: '2.5' }, /whole number\.$/],
  ['lead_time_days', { lead_time_days: 'soon' }, /whole number of days/],
  ['invite_code', { invite_code: 'abc' }, undefined],
  ['invite_code', { ...inviting, invite_code: 'abc' }, /at least 4/],
  ['invite_code', { ...inviting, invite_code: '' }, /at least 4/],
  ['business_types', { business_types: [] }, /at least one/],
])('%s of %j', (name, values, problem) => {
  const message = validateField(name, { ...profileValues(null, null), ...values });
  if (problem) expect(message).toMatch(problem);
  else expect(message).toBeUndefined();
});

test('a business becomes a supplier once, though the answer got lost', async () => {
  const { backend, see, press, type, doubleTap, asked, path } = await openPage(SupplierProfilePage, { as: 'owner' });
  await press('Become a supplier');
  await see('Select at least one business type.');
  await press('Select business types');
  await press('Wholesale');
  await press('Close');
  await type('Lead time (days)', '0');
  backend.setFaults([
    { method: 'POST', path: '/organizations/*/supplier-profile/', drop: 'reply', times: 1 },
    { method: 'PUT', path: '/organizations/*/business-types/', status: 503, times: 1 },
  ]);
  await doubleTap('Become a supplier');
  await see(/^No answer came/);
  await press('Save profile');
  await waitFor(() => expect(asked().filter((call) => call.startsWith('PUT'))).toHaveLength(1));
  await see('Wholesale');
  await press('Save profile');
  await see('Supplier profile updated.');
  await waitFor(() => expect(path()).not.toBe('/page'));
  const made = backend.data.supplierProfiles.all().at(-1);
  expect(made).toMatchObject({ email: 'hello@acme.example', lead_time_days: 0, business_types: ['wholesale'] });
  expect(asked().filter((call) => call.startsWith('POST') && call.endsWith('supplier-profile/'))).toHaveLength(1);
});

test('a profile that could not be loaded can be loaded again, and is not created anew', async () => {
  const backend = createBackend();
  backend.setFaults([{ path: profilePath, status: 500 }]);
  const { press, see } = await openPage(SupplierProfilePage, { as: 'supplier', backend });
  await see('Try again');
  expect(screen.queryByText('Become a supplier')).toBeNull();
  backend.setFaults([]);
  await press('Try again');
  await see('Save profile');
});

test('a request for verification keeps what is typed in the form', async () => {
  const backend = createBackend();
  const profile = backend.data.supplierProfiles.where('organization', BALOGUN)[0];
  Object.assign(profile ?? {}, { verification_status: null });
  const { see, press, type } = await openPage(SupplierProfilePage, { as: 'supplier', backend });
  await type('Payment terms', 'Cash only');
  await press('Request verification');
  await see('Verification pending');
  await press('Save profile');
  await see('Supplier profile updated.');
  expect(profile).toMatchObject({ payment_terms: 'Cash only', verification_status: 'pending' });
});
