import { screen, waitFor } from '@testing-library/react-native';
import { useState } from 'react';
import { useSiteContext } from '@/core/session/site-context';
import { useBoolean } from '@/core/use-boolean';
import { AppButton } from '@/design/buttons/button';
import { getOfflineStoreCarts, saveOfflineCart } from '@/pos/carts/offline-carts';
import type { OfflineCart } from '@/records/cart';
import { createBackend, openPage } from '@/testing/open-page';
import { DeletionDialog } from './deletion-dialog';

const MAIN = 101;
const ELSEWHERE = 999;

function Settings() {
  const { currentOrg } = useSiteContext();
  const dialog = useBoolean();
  const [deletingId, setDeletingId] = useState<number>();
  if (!currentOrg) return null;
  const { id, name } = currentOrg;
  return (
    <>
      <AppButton onPress={dialog.onTrue}>{deletingId === id ? 'Deleting' : `Delete ${name}`}</AppButton>
      <DeletionDialog org={currentOrg} visible={dialog.value} onClose={dialog.onFalse} setDeletingId={setDeletingId} />
    </>
  );
}

const keepCart = (store: number) => saveOfflineCart({ id: 'cart-1', title: 'C', items: [] } as never, store);
const cartsOf = async (store: number) => (await getOfflineStoreCarts(store)).map(({ id }: OfflineCart) => id);

async function openSettings(backend = createBackend()) {
  const [organization] = backend.data.organizations.all();
  const page = await openPage(Settings, { as: 'owner', backend });
  const { press, type } = page;
  const name = organization?.name ?? '';
  return {
    ...page,
    isThere: () => backend.data.organizations.get(organization?.id) !== undefined,
    async ask() {
      await press(`Delete ${name}`);
      await press(/^I understand/);
      await type(`Type "${name}" to confirm`, ` ${name.toUpperCase()} `);
    },
  };
}

test('a wrong password deletes nothing, the right one deletes the organization and its carts', async () => {
  const { ask, type, press, see, isThere, path } = await openSettings();
  await Promise.all([keepCart(MAIN), keepCart(ELSEWHERE)]);
  await ask();
  await type('Account password', 'Demo-Pass-2');
  await press('Verify & Delete');
  await see('Password is incorrect. Try again, or use another method.');
  await press('OK');
  expect(isThere()).toBe(true);

  await ask();
  await type('Account password', 'Demo-Pass-1');
  await press('Verify & Delete');
  await waitFor(() => expect(path()).toBe('/'));
  expect(isThere()).toBe(false);
  expect([await cartsOf(MAIN), await cartsOf(ELSEWHERE)]).toEqual([[], ['cart-1']]);
});

test('a user without a password confirms with a code from an e-mail', async () => {
  const backend = createBackend();
  const body = JSON.stringify({ withoutPasswords: true });
  await backend.fetch('http://backend.test/dev/sign-in-service/behaviour', { method: 'POST', body });
  const { ask, type, press, see, isThere, path } = await openSettings(backend);
  await ask();
  await press('Send code');
  await see('Verification code sent');
  await type('Email verification code', backend.mailbox.at(-1)?.code ?? '');
  await press('Verify & Delete');
  await waitFor(() => expect(path()).toBe('/'));
  expect(isThere()).toBe(false);
});

test('a refused deletion is reported, and a failure after the deletion is not', async () => {
  const { ask, type, press, see, isThere, path, backend } = await openSettings();
  jest.spyOn(console, 'warn').mockImplementation(() => undefined);
  backend.setFaults([{ method: 'DELETE', path: '/organizations/*/', status: 403, body: { detail: 'Not today.' } }]);
  await ask();
  await type('Account password', 'Demo-Pass-1');
  await press('Verify & Delete');
  await see('Not today.');
  expect([isThere(), path()]).toEqual([true, '/page']);

  backend.setFaults([{ path: '/users/me/', status: 503 }]);
  await ask();
  await type('Account password', 'Demo-Pass-1');
  await press('Verify & Delete');
  await waitFor(() => expect(path()).toBe('/'));
  expect(isThere()).toBe(false);
  expect(screen.queryByText('Error')).toBeNull();
});
