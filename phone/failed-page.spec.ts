import { expect, test } from '@playwright/test';
import { startPhone } from './phone';

const FAILED = "This page can't be shown";
const HOME = 'Business Overview';

test("a failed page doesn't close the app, nor does a restart after it", async () => {
  const { backend, storage, secrets, ...phone } = await startPhone();
  backend.setFaults([{ path: '/policies/terms', status: 200, body: { title: 'Terms', content: {} } }]);
  await phone.open('/org/policy/terms');
  expect(phone.texts()).toContain(FAILED);
  await phone.press('Home');
  expect(phone.texts()).toContain(HOME);
  expect(phone.texts()).not.toContain(FAILED);

  const next = await startPhone({ backend, storage, secrets });
  backend.setFaults([]);
  await next.open('/org/policy/terms');
  expect(next.texts()).toContain(FAILED);
  await next.press('Try again');
  expect(next.texts()).toContain('Your records');
});

test('a failed sheet shows the error of its page', async () => {
  const phone = await startPhone({ email: 'cashier@acme.example' });
  const duties = [1, 2, 3, 4].map((id) => ({ id, name: id < 4 ? `Duty ${id}` : {} }));
  phone.backend.setFaults([{ path: '/employees/responsibilities/', status: 200, body: duties }]);
  await phone.press('Me', 'View all');
  expect(phone.texts()).toContain(FAILED);
  phone.backend.setFaults([]);
  await phone.press('Try again');
  expect(phone.texts()).not.toContain(FAILED);
  expect(phone.texts().filter((text) => text === 'My responsibilities')).toHaveLength(2);
});
