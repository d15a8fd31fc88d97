import { waitFor } from '@testing-library/react-native';
import { Text } from 'react-native';
import { useAsk } from '@/core/alerts/ask-here';
import { confirm } from '@/core/alerts/confirm';
import { AppButton } from '@/design/button';
import { useVariantPosDetail } from '@/stores/queries';
import { openPage } from '@/testing/open-page';
import { useAddStockQuery, useVariantImport, useVariantPriceUpdate, useVariantSave } from './changes';

const [MAIN, ANNEX] = [101, 102];
const [PRODUCT, VARIANT] = [20_001, 30_001];

/** Three ways for goods to come into the main store, none of which names it. */
function Goods() {
  const { mutate: receive } = useAddStockQuery(PRODUCT, MAIN);
  const { mutate: save } = useVariantSave(PRODUCT, MAIN);
  const { mutate: load } = useVariantImport(PRODUCT, MAIN);
  const batch = { batch_number: 'B-1', quantity: 40, cost_price: 5, reason_code: 'restocked', note: '' } as const;
  const entry = { entered: {}, pressedAt: 0, ask: useAsk() };
  const changeOf = async () => {
    await confirm({ title: 'Is this another one?', confirmLabel: 'Send mine too' });
    return undefined;
  };
  const nothing = async () => undefined;
  const inSight = () => ({
    read: async () => [],
    alike: () => [],
    changeOf,
    tellOthers: nothing,
    tellReplaced: nothing,
  });
  return (
    <>
      <AppButton onPress={() => receive({ variantId: VARIANT, data: batch, entry })}>restock</AppButton>
      <AppButton onPress={() => receive({ variantId: VARIANT, data: batch, entry: { ...entry, inSight } })}>
        restock like others
      </AppButton>
      <AppButton onPress={() => save({ id: 0 })}>variants</AppButton>
      <AppButton onPress={() => load({ file: { uri: '', name: 'more.csv', type: 'text/csv' } })}>import</AppButton>
    </>
  );
}

test.each(['restock', 'variants', 'import'])(
  'somebody whose account moved to another store meanwhile is asked before anything goes there: %s',
  async (write) => {
    const { backend, asked, press, see } = await openPage(Goods, { as: 'manager' });
    await see(write);
    const manager = backend.data.users.find(({ email }) => email.startsWith('manager@'));
    backend.data.users.update(manager?.id ?? 0, { store: ANNEX });
    const steps = () =>
      asked().flatMap((call) => /^POST .*\/(set_current_store|restock|variants|import)\/$/.exec(call)?.[1] ?? []);

    await press(write);
    await press('Cancel');
    await press(write);
    await press('Switch');
    await waitFor(() => expect(steps()).toEqual(['set_current_store', write]));
  },
);

test('a delivery goes to its store, though the account moved to another one while its user was asked', async () => {
  const { backend, asked, press, see } = await openPage(Goods, { as: 'manager' });
  await press('restock like others');
  await see('Is this another one?');
  const manager = backend.data.users.find(({ email }) => email.startsWith('manager@'));
  backend.data.users.update(manager?.id ?? 0, { store: ANNEX });
  await press('Send mine too');
  await press('Switch');
  await waitFor(() => expect(asked().some((call) => call.endsWith('/restock/'))).toBe(true));
  expect(backend.data.movements.where('variant', VARIANT).at(-1)).toMatchObject({ store: MAIN, on_hand: 40 });
});

/** The till, and two ways to change the price. */
function Till() {
  const till = useVariantPosDetail(MAIN, VARIANT);
  const { mutate: update } = useVariantPriceUpdate(PRODUCT);
  const { mutate: save } = useVariantSave(PRODUCT, MAIN);
  const change = { id: VARIANT, price: { cost: 100, initial: 7777, final: 7777 } };
  return (
    <>
      <Text>{`Sells at ${till.data?.price?.final}`}</Text>
      <AppButton onPress={() => update(change)}>Edit price</AppButton>
      <AppButton onPress={() => save(change)}>Edit variant</AppButton>
    </>
  );
}

test.each(['Edit price', 'Edit variant'])(
  'on a slow line, too, the till sells at the price just set: %s',
  async (way) => {
    const { backend, press, see } = await openPage(Till, { as: 'owner' });
    await see(/^Sells at \d/);
    backend.setFaults([{ method: 'GET', path: '/**', drop: 'request' }]);
    await press(way);
    await see('Sells at 7777');
  },
);
