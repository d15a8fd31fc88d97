import AsyncStorage from '@react-native-async-storage/async-storage';
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { createBackend, openApp } from '@/testing/open-page';
import { signedIn } from '../../dev-backend/testing';

const ADJUST = { method: 'POST', path: '/**/adjust/' } as const;

function openVariant(as: 'manager' | 'owner' = 'manager') {
  const backend = createBackend();
  const variantId = backend.data.movements.find(({ store, damaged }) => store === 101 && damaged === 1)?.variant;
  return openApp(`/org/manager/product/variant/${variantId}?storeId=101`, { as, backend });
}

async function count(page: Awaited<ReturnType<typeof openApp>>, units: number) {
  await page.press('Adjust Stock');
  await page.type(/^Set quantity to/, String(units));
  await page.press('Apply');
}

test('what got no answer before the app ended is told once, to whoever sent it', async () => {
  const page = await openVariant('owner');
  page.backend.setFaults([{ ...ADJUST, drop: 'reply', times: 1 }]);
  await count(page, 7);
  await page.see(/^No answer came.* Send it again: it counts only once/);
  await page.restart();
  await page.see(/in Main, count of 7 \(.* ago\) This was sent and may have been done/);

  // Closed unread, it is told again.
  await page.restart();
  await page.see(/count of 7/);
  await page.press('OK');
  await page.restart();
  await page.see('Adjust Stock');
  expect(screen.queryByText(/count of 7/)).toBeNull();
});

test('what somebody has to put right is told until they have read it', async () => {
  const backend = createBackend();
  const expense = backend.data.expenses.find(({ title }) => title === 'Paper bags');
  const page = await openApp(`/org/manager/expenses/${expense?.id}`, { as: 'owner', backend });
  const arrive = page.holdCall({ method: 'POST', path: '**/approve/' });
  await page.press('Approve');
  await waitFor(() => expect(page.asked().join()).toMatch('approve'));
  Object.assign(expense ?? {}, { amount: 805_000 });
  arrive();
  await page.see('Approved at ₦805,000');
  await page.restart();
  await page.see('Approved at ₦805,000');
  await page.press('OK');
  await page.restart();
  await page.see('Approved and locked');
  expect(screen.queryByText('Approved at ₦805,000')).toBeNull();
});

test('of what was answered nobody is told that no answer came, however soon the app ended', async () => {
  const page = await openVariant();
  await count(page, 8);
  await page.see(/^Inventory updated/);
  await page.restart();
  await page.see('Adjust Stock');
  expect(screen.queryByText('No answer came')).toBeNull();
});

async function lose(page: Awaited<ReturnType<typeof openApp>>) {
  page.backend.setFaults([{ ...ADJUST, drop: 'reply', times: 1 }]);
  await count(page, 7);
  await page.see(/^No answer came/);
}

async function signOut(page: Awaited<ReturnType<typeof openApp>>, ...more: string[]) {
  page.device.tapNotification({ route: '/org/profile' });
  for (const button of ['Logout', 'Sign Out', ...more]) await page.press(button);
  await page.see('Welcome Back');
}

test('what its user has closed by the back key is not told at each start', async () => {
  const page = await openVariant();
  await lose(page);
  await page.restart();
  await page.see(/count of 7/);
  const [dialog] = screen.container.queryAll(({ type }) => type === 'Modal');
  if (dialog) await fireEvent(dialog, 'requestClose');
  if (screen.queryByText(/count of 7/)) await page.press('OK');
  await page.restart();
  await page.see('Adjust Stock');
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(screen.queryByText(/count of 7/)).toBeNull();
});

test('nothing of it stands over the sign-in page once the session has ended, and it is told after the next sign-in', async () => {
  const page = await openVariant();
  await lose(page);
  const phone = page.backend.data.sessions.filter(({ ended_at }) => !ended_at).at(-1);
  await signedIn(page.backend, 'manager').call('POST', `/auth/sessions/${phone?.id}/revoke`);
  await page.restart();
  await page.see('Welcome Back');
  expect(screen.queryByText(/count of 7/)).toBeNull();
  await page.signIn('manager');
  await page.see(/count of 7/);
});

test('whoever left while it was on its way reads of it when they come back, though it was answered', async () => {
  const page = await openVariant();
  const answer = page.holdReplies('/adjust/');
  await count(page, 7);
  await waitFor(() => expect(page.asked().join()).toMatch(/adjust/));
  await signOut(page, 'Leave');
  answer();
  await new Promise((resolve) => setTimeout(resolve, 500));
  await page.signIn('manager');
  await page.see(/count of 7/);
});

test('whoever left while their sale was on its way reads of it when they come back, though it was refused', async () => {
  const page = await openApp('/org/pos/30001?qty=2', { as: 'cashier' });
  const sale = { method: 'POST', path: '/stores/*/sales/' } as const;
  for (const button of ['Sell now', 'Skip', 'Continue']) await page.press(button);
  const before = page.backend.data.sales.all().length;
  const arrive = page.holdCall({ ...sale, status: 400, body: { detail: 'Not enough stock.' } });
  await page.press('Complete Sale');
  await waitFor(() => expect(page.asked().join()).toMatch(/POST [^,]*sales/));
  await signOut(page, 'Leave');
  arrive();
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(page.backend.data.sales.all()).toHaveLength(before);
  await page.signIn('cashier');
  await page.see(/^Sale of 2 Ankara maxi dress/);
});

test('a sale at whose end somebody else has signed this phone out is told once its seller is back', async () => {
  const page = await openApp('/org/pos/30001?qty=2', { as: 'cashier' });
  for (const button of ['Sell now', 'Skip', 'Continue']) await page.press(button);
  await page.see('Complete Sale');
  const before = page.backend.data.sales.all().length;
  await signedIn(page.backend, 'cashier').call('POST', '/auth/logout-all');
  await page.press('Complete Sale');
  await page.see('Your session expired. Please sign in again.');
  expect(page.backend.data.sales.all()).toHaveLength(before);
  await page.signIn('cashier');
  await page.see(/^Sale of 2 Ankara maxi dress/);
});

test('a sale without an answer is told to its seller, though the next user of the phone has sold the same', async () => {
  const page = await openApp('/org/pos/30001?qty=2', { as: 'cashier' });
  const sell = async () => {
    for (const button of ['Sell now', 'Skip', 'Continue', 'Complete Sale']) await page.press(button);
  };
  page.backend.setFaults([{ method: 'POST', path: '/stores/*/sales/', drop: 'request', times: 2 }]);
  await sell();
  await page.see(/may or may not have been made/);
  for (const button of ['OK', 'Close']) await page.press(button);
  await signOut(page);
  await page.signIn('manager');
  await page.see('Business Overview');
  page.device.tapNotification({ route: '/org/pos/30001?qty=2' });
  await sell();
  await page.press('Another one');
  await page.see('Sale successful');
  await page.press('Close');
  await signOut(page);
  await page.signIn('cashier');
  await page.see(/^Sale of 2 Ankara maxi dress/);
});

test('what a colleague on the same phone has heard of is still told to whoever sent it', async () => {
  const page = await openVariant();
  await lose(page);
  const route = `${page.path()}?storeId=101`;
  await signOut(page);
  await page.signIn('owner');
  await waitFor(() => expect(page.path()).not.toMatch(/sign-in/));
  page.device.tapNotification({ route });
  await count(page, 9);
  await page.see(/^There are 7 now/);
  await page.press('Apply');
  await page.press('Send this too');
  await page.see(/^Inventory updated/);
  await signOut(page);
  await page.signIn('manager');
  await page.see(/count of 7/);
});

test('an expense that never arrived is told though another one was recorded since, and its title is not kept', async () => {
  const page = await openApp('/org/manager/expenses/record', { as: 'owner' });
  page.backend.setFaults([{ method: 'POST', path: '/organizations/*/expenses/', drop: 'request', times: 1 }]);
  await page.type('Title', 'Advance for Chinedu');
  await page.type('Amount', '900');
  await page.press('Category');
  await page.press('Transport');
  await page.press('Record expense');
  await page.see(/No answer came/);
  expect(await AsyncStorage.getItem('app.requests.open-bookings.v1')).not.toMatch('Chinedu');
  await page.type('Title', 'Bread');
  await page.type('Amount', '400');
  await page.press('Record expense');
  await waitFor(() => expect(page.backend.data.expenses.filter(({ title }) => title === 'Bread')).toHaveLength(1));
  await page.restart();
  await page.see(/₦900 \(.*may have been done/);
});

test('nor where the app ends while it is read what others have moved meanwhile', async () => {
  const page = await openVariant();
  await page.press('Adjust Stock');
  await page.type(/^Set quantity to/, '8');
  await new Promise((go) => setTimeout(go, 500));
  const arrive = page.holdCall(ADJUST);
  await page.press('Apply');
  await waitFor(() => expect(page.asked().at(-1)).toMatch(/adjust/));
  page.holdCall({ method: 'GET', path: '/**/history/' });
  arrive();
  await waitFor(() => expect(page.asked().join().split('/adjust/')[1]).toMatch(/history/));
  await page.restart();
  await page.see('Adjust Stock');
  await new Promise((go) => setTimeout(go, 1000));
  expect(screen.queryByText(/may have been done/)).toBeNull();
});
