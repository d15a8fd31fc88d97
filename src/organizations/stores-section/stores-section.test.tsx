import { screen, waitFor } from '@testing-library/react-native';
import { useSiteContext } from '@/core/session/site-context';
import { getOfflineStoreCarts, saveOfflineCart } from '@/pos/carts/offline-carts';
import { openPage } from '@/testing/open-page';
import { cancelOrders } from '../../../dev-backend/testing';
import { StoresSection } from './stores-section';

const MAIN = 101;
const ANNEX = 102;

const Stores = () => <StoresSection stores={useSiteContext().currentOrg?.stores ?? []} />;

test('deleting a store needs its name, and also deletes its carts', async () => {
  const { backend, press, doubleTap, type, see, asked } = await openPage(Stores, { as: 'owner' });
  await see('Total active: 2');
  for (const store of [MAIN, ANNEX]) await saveOfflineCart({ id: 'cart-1', title: 'C', items: [] } as never, store);

  const remove = async () => {
    await press('Actions for Annex');
    await press('Delete store');
    await press(/^I understand/);
    await type('Type "Annex" to confirm', 'ANNEX');
    await doubleTap('Delete Store');
  };
  await remove();
  await see('Annex has open orders: PO-0006, PO-0007. Complete or cancel them first.');
  expect(await getOfflineStoreCarts(ANNEX)).toHaveLength(1);

  cancelOrders(backend.data);
  await doubleTap('Delete Store');
  await see('Store deleted successfully.');
  await see('Total active: 1');
  expect(asked().filter((call) => call === `DELETE /stores/${ANNEX}/`)).toHaveLength(2);
  expect([await getOfflineStoreCarts(MAIN), await getOfflineStoreCarts(ANNEX)]).toMatchObject([[{}], []]);
});

test('switching stores asks first, and reports a failure', async () => {
  const { backend, press, see, path } = await openPage(Stores, { as: 'owner' });
  backend.setFaults([
    { path: '/users/set_current_store/', status: 403, body: { detail: 'You were suspended.' }, times: 1 },
  ]);
  for (const outcome of ['Store switch failed', 'You have switched to Annex.']) {
    await press('Actions for Annex');
    await press('Switch store');
    await press('Switch');
    await see(outcome);
  }
  await press('Actions for Annex');
  await press('Edit store');
  expect(path()).toBe('/org/manager/store/form');
});

test('a cashier sees the stores without buttons', async () => {
  const { see } = await openPage(Stores, { as: 'cashier' });
  await see('Main');
  await waitFor(() => expect(screen.queryByText('Add new store')).toBeNull());
  expect(screen.queryByLabelText(/^Actions for/)).toBeNull();
});
