import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { Text } from 'react-native';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSiteContext } from '@/core/workspace/site-context';
import { useBoolean } from '@/design/use-boolean';
import { VariantDetailsPage } from '@/products/details/variant-details-page';
import { OrganizationSwitcher, StoreSwitcher } from '@/settings/profile/organization-switcher';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { multipart, signedIn } from '../../../dev-backend/testing';

const [MAIN, ANNEX] = [101, 102];
const pause = (ms: number) => new Promise((go) => setTimeout(go, ms));

/** Ten seconds pass in two. (Timers of more than some seconds never end in tests.) */
const startTimer = globalThis.setTimeout;
globalThis.setTimeout = ((run: () => void, ms?: number, ...rest: []) =>
  startTimer(run, ms === 10_000 ? 2000 : ms, ...rest)) as typeof setTimeout;

afterEach(() => jest.restoreAllMocks());

/** The variant, beside the two windows of the profile in which one moves. */
function WithSwitchers() {
  const stores = useBoolean();
  const businesses = useBoolean();
  const { user, refetchUser } = useLocalAuth();
  const { storeId } = useSiteContext();
  return (
    <>
      <Text>{`Works in ${user?.current_store?.id}, sells in ${storeId}`}</Text>
      <Text onPress={() => void refetchUser().catch(() => undefined)}>Refresh profile</Text>
      <Text onPress={stores.onTrue}>Change store</Text>
      <Text onPress={businesses.onTrue}>Change business</Text>
      <StoreSwitcher visible={Boolean(stores.value)} onClose={stores.onFalse} />
      <OrganizationSwitcher visible={Boolean(businesses.value)} onClose={businesses.onFalse} />
      <VariantDetailsPage />
    </>
  );
}

/** A variant that is kept in both stores, in the one where its user works. */
async function openVariant(storeId: number) {
  const backend = createBackend();
  const { movements, shelves } = backend.data;
  const variantId = movements.find(({ store, damaged }) => store === MAIN && damaged === 1)?.variant ?? 0;
  shelves.insert({ variant: variantId, store: ANNEX, low_stock_threshold: 0, backorder_allowed: false });
  const workplace = multipart({ store_id: String(storeId) });
  await signedIn(backend, 'owner', 11).call('POST', '/users/set_current_store/', workplace);
  const page = await openPage(WithSwitchers, { as: 'owner', backend, params: { variantId, storeId } });
  const { press, see, type, asked } = page;
  const callsBefore = asked().length;
  const onHand = (store: number) =>
    movements
      .where('variant', variantId)
      .reduce((sum, movement) => (movement.store === store ? sum + movement.on_hand : sum), 0);
  return {
    ...page,
    stock: () => [onHand(MAIN), onHand(ANNEX)],
    moves: () =>
      asked()
        .slice(callsBefore)
        .filter((call) => call.startsWith('POST /users/set_current_')).length,
    async move(to: 'store' | 'business') {
      await press(`Change ${to}`);
      await see(to === 'store' ? 'Switch Store' : 'Switch Organization');
      const [other] = screen.getAllByRole('checkbox', { checked: false });
      if (other) await fireEvent.press(other);
      // The press ends with its answer.
      void press('Switch');
    },
    async receive() {
      await press('Receive stock');
      await type('Stock quantity', '40');
      const arrive = page.holdCall({ method: 'POST', path: '/products/**' });
      await press('Apply');
      await waitFor(() => expect(asked().join()).toMatch(/restock/));
      return arrive;
    },
  };
}

test('goods that are on their way are booked where they were received, though their user goes to another business', async () => {
  const { press, receive, move, stock } = await openVariant(ANNEX);
  const [main = 0, annex = 0] = stock();
  const arrive = await receive();
  await press('Close');
  await move('business');
  await pause(1000);
  arrive();
  await waitFor(() => expect(stock()).not.toEqual([main, annex]));
  expect(stock()).toEqual([main, annex + 40]);
});

test('whoever receives goods while they are still moving is asked to come back first', async () => {
  const { press, see, type, move, moves, holdCall, asked } = await openVariant(MAIN);
  const arriveThere = holdCall({ method: 'POST', path: '/users/set_current_store/' });
  await move('store');
  await waitFor(() => expect(moves()).toBe(1));
  await press('Close');
  await press('Receive stock');
  await type('Stock quantity', '40');
  await press('Apply');
  await pause(300);
  arriveThere();
  await see(/^You're about to switch to this store Main/);
  expect(asked().join()).not.toMatch(/restock/);
});

test('a write that never ends does not keep its user in this store for ever', async () => {
  const { press, see, move, moves, holdCall, asked } = await openVariant(MAIN);
  holdCall({ method: 'POST', path: '/products/*/variants/*/duplicate/' });
  await press('Duplicate variant');
  await waitFor(() => expect(asked().join()).toMatch(/duplicate/));
  await move('store');
  await see(/^Something else is still being sent/);
  // An hour later.
  const now = Date.now;
  jest.spyOn(Date, 'now').mockImplementation(() => now() + 60 * 60_000);
  // Whoever could not move has their place read anew.
  const reads = () => asked().filter((call) => call === 'GET /users/me/').length;
  const before = reads();
  void press('Switch');
  await waitFor(() => expect(moves() + reads()).toBeGreaterThan(before));
  expect(moves()).toBe(1);
});

test('who refreshes the profile while their move waits for goods still sees where they work afterwards', async () => {
  const { backend, press, see, receive, move, asked, holdReplies } = await openVariant(ANNEX);
  const reads = () => asked().filter((call) => call === 'GET /users/me/').length;
  const arrive = await receive();
  await press('Close');
  await move('store');
  await pause(300);
  await press('Close');
  const before = reads();
  const answerRead = holdReplies('/users/me/');
  await press('Refresh profile');
  await waitFor(() => expect(reads()).toBeGreaterThan(before));
  arrive();
  await see(`Works in ${MAIN}, sells in ${MAIN}`);
  answerRead();
  await pause(1500);
  const { body } = await signedIn(backend, 'owner', 11).call('GET', '/users/me/');
  const shown = screen.getByText(/^Works in/).props.children;
  const there = (body as { current_store: { id: number } }).current_store.id;
  expect(shown).toBe(`Works in ${there}, sells in ${there}`);
});

test('the next user of the phone is not held up by a move of the last one, who has signed out', async () => {
  const backend = createBackend();
  const app = await openApp('/org/profile', { as: 'manager', backend });
  const { press, see, type, asked, holdCall } = app;
  await press('Assigned store');
  await see('Switch Store');
  const [other] = screen.getAllByRole('checkbox', { checked: false });
  if (other) await fireEvent.press(other);
  holdCall({ method: 'POST', path: '/users/set_current_store/' });
  void press('Switch');
  await waitFor(() => expect(asked().join()).toMatch(/set_current_store/));
  await press('Close');
  await press('Logout');
  await press('Sign Out');
  await see('Welcome Back');
  await app.signIn('owner');
  await see('Sell');
  router.navigate('/org/manager/product/variant/30014?storeId=101');
  await press('Receive stock');
  await type('Stock quantity', '40');
  await press('Apply');
  const isHeldUp = () => screen.queryByText(/still being sent/) !== null;
  await waitFor(() => expect(isHeldUp() || /restock/.test(asked().join())).toBe(true), { timeout: 10_000 });
  expect(isHeldUp()).toBe(false);
});

test('goods that were received while their user moved to another business are not offered a store that is not there', async () => {
  const app = await openApp('/org/profile', { as: 'owner' });
  const { press, see, type, asked, holdCall } = app;
  await press('Switch organization');
  await see('Switch Organization');
  const [other] = screen.getAllByRole('checkbox', { checked: false });
  if (other) await fireEvent.press(other);
  const arrive = holdCall({ method: 'POST', path: '/users/set_current_org/' });
  void press('Switch');
  await waitFor(() => expect(asked().join()).toMatch(/set_current_org/));
  await press('Close');
  router.navigate('/org/manager/product/variant/30014?storeId=101');
  await press('Receive stock');
  await type('Stock quantity', '40');
  await press('Apply');
  await pause(500);
  arrive();
  await see(/^You are in another business by now/);
});
