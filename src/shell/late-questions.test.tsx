import { act, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { AppState, type AppStateStatus } from 'react-native';
import { setBiometricPreferences } from '@/auth/app-lock/biometric-preferences';
import { shouldSuppressNextForegroundLock } from '@/core/lock/foreground-lock';
import { openLink } from '@/core/routes/go-to';
import { READING_MS } from '@/core/use-hold-true';
import { createBackend, openApp } from '@/testing/open-page';
import { book } from '../../dev-backend/inventory/booking';
import { multipart, signedIn } from '../../dev-backend/testing';

const MAIN = 101;
const pageOf = (variantId: number) => `/org/manager/product/variant/${variantId}?storeId=${MAIN}` as const;

function waiting() {
  let release = () => {};
  const until = new Promise<void>((resolve) => {
    release = resolve;
  });
  return { until, release };
}

async function openVariant() {
  const backend = createBackend();
  const { movements, variants } = backend.data;
  const variantId = movements.find(({ store, damaged }) => store === MAIN && damaged === 1)?.variant ?? 0;
  const other =
    movements.find(
      ({ store, variant }) => store === MAIN && variants.get(variant)?.product !== variants.get(variantId)?.product,
    )?.variant ?? 0;
  const page = await openApp(pageOf(variantId), { as: 'manager', backend });
  const onHand = () =>
    movements.where('variant', variantId).reduce((sum, one) => (one.store === MAIN ? sum + one.on_hand : sum), 0);
  const happen = (on_hand: number, reason_code = 'sale') => {
    const { batch = null } = movements.where('variant', variantId)[0] ?? {};
    const created_at = new Date(backend.clock()).toISOString();
    book(backend.data, { store: MAIN, variant: variantId, user: null, created_at, reason_code }, reason_code, batch, {
      on_hand,
    });
  };
  return { ...page, variantId, other, onHand, happen };
}

test('a count that was booked is not told as not sent', async () => {
  const page = await openVariant();
  const before = page.onHand();
  await page.press('Adjust Stock');
  await page.type(/^Set quantity to/, String(before + 2));
  page.backend.setFaults([{ method: 'POST', path: '/**/adjust/', drop: 'reply', times: 1 }]);
  await page.press('Apply');
  await page.see(/^No answer came/);
  page.happen(-2);
  const answer = page.holdCall({ method: 'POST', path: '/**/adjust/' });
  await page.press('Apply');
  await act(async () => openLink('/org/notifications'));
  answer();
  const [told] = await page.see(/were booked, but there are/);
  expect(told).not.toHaveTextContent(/This was not sent/);
});

test('what has to be asked before a count is not asked over another variant', async () => {
  const page = await openVariant();
  await page.press('Adjust Stock');
  await page.type(/^Set quantity to/, '5');
  page.backend.setFaults([{ method: 'POST', path: '/**/adjust/', drop: 'reply', times: 1 }]);
  await page.press('Apply');
  await page.see(/^No answer came/);
  await page.restart();
  await page.press('OK');
  // Something else is still on its way: the count waits for it.
  await page.press('Change Low-stock Threshold');
  await page.type(/^Low stock threshold/, '4');
  const { until, release: arrive } = waiting();
  page.backend.setFaults([
    { method: 'PATCH', path: '/**', until, times: 1 },
    { method: 'POST', path: '/**/threshold/', until, times: 1 },
    { method: 'PUT', path: '/**', until, times: 1 },
  ]);
  await page.press('Save');
  await page.press('Close');
  await page.press('Adjust Stock');
  await page.type(/^Set quantity to/, '6');
  await page.press('Apply');
  await act(async () => openLink(pageOf(page.other)));
  await new Promise((go) => setTimeout(go, 300));
  arrive();
  await page.see(/This was not sent|An earlier one may have been done/);
  expect(screen.queryByText('An earlier one may have been done')).toBeNull();
});

/** Another phone of theirs has them work in another store, while they enter a delivery here. */
async function receiveFromElsewhere() {
  const page = await openVariant();
  await page.press('Receive stock');
  await page.type('Stock quantity', '40');
  await signedIn(page.backend, 'manager').call('POST', '/users/set_current_store/', multipart({ store_id: '102' }));
  return { ...page, before: page.onHand() };
}

test('whether to switch stores for a delivery is not asked over another page', async () => {
  const page = await receiveFromElsewhere();
  const look = page.holdCall({ method: 'GET', path: '/users/me/' });
  await page.press('Apply');
  await act(async () => openLink('/org/notifications'));
  await new Promise((go) => setTimeout(go, 300));
  look();
  await page.see(/not sent|Switch Store/i);
  expect(page.path()).toBe('/org/notifications');
  expect(screen.queryByText('Switch Store')).toBeNull();
});

test('a delivery whose question a notification puts aside is told as not sent', async () => {
  const page = await receiveFromElsewhere();
  await page.press('Apply');
  await page.see('Switch Store');
  await act(async () => openLink('/org/notifications'));
  await new Promise((go) => setTimeout(go, 3000));
  expect(page.onHand()).toBe(page.before);
  expect(screen.queryByText('Switch Store')).toBeNull();
  expect(screen.queryByText(/not sent|nothing was sent/i)).not.toBeNull();
});

test('a delivery that was never sent is not told as perhaps done already', async () => {
  const page = await receiveFromElsewhere();
  await page.press('Apply');
  await page.see('Switch Store');
  await act(async () => openLink('/org/notifications'));
  const [told] = await page.see(/not sent/i);
  expect(page.onHand()).toBe(page.before);
  expect(told).not.toHaveTextContent(/may have been done already/);
});

test('whether an invoice is another one is not asked over another order', async () => {
  const backend = createBackend();
  const orders = backend.data.purchaseOrders.filter(({ status }) =>
    ['approved', 'preparing', 'dispatched', 'delivered', 'completed'].includes(status),
  );
  const [first, second] = orders;
  const orderPage = (id?: number) => `/org/manager/suppliers/orders/${id}` as const;
  const page = await openApp(orderPage(first?.id), { as: 'supplier', backend });
  backend.setFaults([{ method: 'POST', path: '/**/invoices/', drop: 'reply', times: 1 }]);
  await page.press('Issue invoice');
  await page.see(/^No answer came/);
  // The button takes no press for a moment.
  await new Promise((go) => setTimeout(go, READING_MS + 500));
  const look = page.holdCall({ method: 'GET', path: `/organizations/*/purchase-orders/${first?.id}/` });
  await page.press('Issue invoice');
  await act(async () => openLink(second ? orderPage(second.id) : '/org/notifications'));
  await new Promise((go) => setTimeout(go, 300));
  look();
  await page.see(/This was not sent|Is this another one/);
  expect(screen.queryByText('Is this another one?')).toBeNull();
});

test('a message that got no answer once its page was left says so', async () => {
  const backend = createBackend();
  const [thread] = backend.data.threads.all();
  const page = await openApp('/org/manager/suppliers/messages', { as: 'owner', backend });
  await page.see(/./);
  await act(async () => router.navigate(`/org/manager/suppliers/messages/${thread?.id}`));
  await page.see('They are set aside until Monday.');
  await page.type('Message', 'Send 40 boxes.');
  const lose = page.holdCall({ method: 'POST', path: '/organizations/*/threads/*/messages/', drop: 'request' });
  await page.press('Send');
  await act(async () => router.back());
  await waitFor(() => expect(page.path()).toBe('/org/manager/suppliers/messages'));
  lose();
  await new Promise((go) => setTimeout(go, 3000));
  const isTold = screen.queryByText(/No answer came|not sent|whether this was sent/) !== null;
  await act(async () => router.navigate(`/org/manager/suppliers/messages/${thread?.id}`));
  await page.see('They are set aside until Monday.');
  const isKept = screen.getByLabelText('Message').props.value !== '';
  const isSent = backend.data.threadMessages.filter(({ body }) => body === 'Send 40 boxes.').length > 0;
  expect({ isTold, isKept, isSent }).toEqual({ isTold: true, isKept: false, isSent: false });
});

test('a price that was saved is not told as not sent', async () => {
  const backend = createBackend();
  const { movements, variants } = backend.data;
  const id = movements.find(({ store, damaged }) => store === MAIN && damaged === 1)?.variant ?? 0;
  variants.update(id, { price: { cost: 10, initial: 20, final: 15 } });
  const page = await openApp(`/org/manager/product/variant/${id}?storeId=${MAIN}`, { as: 'manager', backend });
  await page.press('Edit Price');
  await page.type(/^Final price/, '17');
  const { until, release } = waiting();
  backend.setFaults([
    { method: 'POST', path: '/**/price/', drop: 'reply', times: 1 },
    { method: 'GET', path: `/stores/${MAIN}/**`, times: 1 },
    { method: 'GET', path: `/stores/${MAIN}/**`, until },
  ]);
  await page.press('Save');
  await waitFor(() => expect(variants.get(id)?.price).toMatchObject({ final: 17 }));
  await new Promise((go) => setTimeout(go, 300));
  await act(async () => page.device.online(false));
  release();
  const [told] = await page.see(/so nothing was sent|No answer came|Price updated/);
  expect(variants.get(id)?.price).toMatchObject({ final: 17 });
  expect(told).not.toHaveTextContent(/nothing was sent/);
});

test('no question stays behind when its page closes by itself', async () => {
  const page = await openVariant();
  await signedIn(page.backend, 'manager').call('POST', '/users/set_current_store/', multipart({ store_id: '102' }));
  const answer = page.holdCall({ method: 'DELETE', path: '/products/*/variants/*/' });
  await page.press('Archive variant');
  await page.press('Archive');
  await page.see('Another store is open');
  await page.press('OK');
  await page.press('Duplicate variant');
  await page.see('Switch Store');
  const at = page.path();
  answer();
  await waitFor(() => expect(page.path()).not.toBe(at));
  await new Promise((go) => setTimeout(go, 1000));
  expect(screen.queryByText('Switch Store')).toBeNull();
});

/** Receives stock on a phone that locks as soon as it was put away. */
async function enterOnLockable() {
  const listeners: ((state: AppStateStatus) => void)[] = [];
  jest.spyOn(AppState, 'addEventListener').mockImplementation((event, listener) => {
    if (event === 'change') listeners.push(listener);
    return { remove: jest.fn() };
  });
  const page = await openVariant();
  await setBiometricPreferences({ enabled: true, timeout: 'immediate', allowDeviceFallback: true });
  page.device.biometrics('cancel');
  await page.restart();
  await page.press('Receive stock');
  await page.type('Stock quantity', '40');
  return {
    ...page,
    async lock() {
      for (const state of ['background', 'active'] as const) for (const listener of [...listeners]) listener(state);
      await page.see('Unlock Kelvaro');
    },
  };
}

test('a question that comes up while the app is locked waits for its owner', async () => {
  const page = await enterOnLockable();
  await signedIn(page.backend, 'manager').call('POST', '/users/set_current_store/', multipart({ store_id: '102' }));
  await waitFor(() => expect(shouldSuppressNextForegroundLock()).toBe(false));
  const look = page.holdCall({ method: 'GET', path: '/users/me/' });
  await page.press('Apply');
  await waitFor(() => expect(page.backend.calls.at(-1)).toMatchObject({ path: '/users/me/' }));
  await page.lock();
  look();
  await new Promise((go) => setTimeout(go, 1000));
  page.device.biometrics('success');
  await page.press('Retry Biometric');
  await page.see(/not sent|Switch Store/i);
  expect(screen.queryByText('Switch Store')).not.toBeNull();
});

test('what gets lost while the app is locked says what it is about', async () => {
  const page = await enterOnLockable();
  await waitFor(() => expect(shouldSuppressNextForegroundLock()).toBe(false));
  const lose = page.holdCall({ method: 'POST', path: '/**/restock/', drop: 'request' });
  await page.press('Apply');
  await waitFor(() => expect(page.backend.calls.at(-1)).toMatchObject({ method: 'POST' }));
  await page.lock();
  lose();
  await new Promise((go) => setTimeout(go, 1000));
  page.device.biometrics('success');
  await page.press('Retry Biometric');
  await page.see(/^\S.*: No answer came/);
});

test('a switch of stores that hangs holds up no page of a store where the user works', async () => {
  const page = await openVariant();
  await signedIn(page.backend, 'manager').call('POST', '/users/set_current_store/', multipart({ store_id: '102' }));
  page.holdCall({ method: 'POST', path: '/users/set_current_store/' });
  await page.press('Duplicate variant');
  await page.press('Switch');
  await new Promise((go) => setTimeout(go, 500));
  await signedIn(page.backend, 'manager').call('POST', '/users/set_current_store/', multipart({ store_id: '101' }));
  await act(async () => openLink(pageOf(page.other)));
  await new Promise((go) => setTimeout(go, 1000));
  await page.press('Receive stock');
  await waitFor(() => expect(screen.queryByLabelText('Stock quantity')).not.toBeNull(), { timeout: 12_000 });
});
