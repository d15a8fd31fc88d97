import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { readStorage } from '@/core/storage/storage';
import { openPage } from '@/testing/open-page';
import { withDoors } from '@/testing/with-doors';
import { isSupportedFileName, resolveInitialMode } from './import-file';
import { ProductImportPage } from './import-page';

const csv = (name: string, ...rows: string[]) =>
  new File([['product_title,category_name,price_final,quantity', ...rows].join('\n')], name, { type: 'text/csv' });

test('a file is tried out first, then imported, and its faults are named by their rows', async () => {
  const { backend, device, press, see } = await openPage(ProductImportPage, { as: 'owner' });
  const category = backend.data.stores.get(101)?.categories[0];
  const made = () => backend.data.variants.filter(({ price }) => price.final === 987);
  const units = () => made().flatMap(({ id }) => backend.data.movements.where('variant', id).map((one) => one.on_hand));

  device.pickFile(csv('stock.txt'));
  await press('Choose file');
  await see('Please select a .csv or .xlsx file.');
  await press('OK');
  await see('No file selected');

  const faults = Array.from({ length: 25 }, () => `,${category},500,1`);
  device.pickFile(csv('STOCK.CSV', `New palm oil,${category},987,40`, ...faults));
  await press('Choose file');
  await see('STOCK.CSV');
  await press('Run validation');
  await see('Failed rows: 25');
  expect(screen.getAllByText(/^Row \d+: product_title is required/)).toHaveLength(20);
  expect(made()).toEqual([]);

  await fireEvent(screen.getByLabelText('Dry run'), 'valueChange', false);
  backend.setFaults([{ method: 'POST', path: '/stores/*/products/import/', drop: 'reply', times: 1 }]);
  await press('Import now');
  await see(/^No answer came/);
  expect(screen.queryByText('A dry run: nothing has been saved.')).toBeNull();
  await press('Import now');
  await press('Import again');
  // It was done before: nothing comes in twice.
  await see('0 of 26 rows were imported.');
  await see('Row 2: Skipped: New palm oil is in the store already.');
  expect(units()).toEqual([40]);

  const sent = () => backend.calls.filter(({ path }) => path.endsWith('/import/')).length;
  const before = sent();
  await press('Import now');
  await press('Cancel');
  // Saved once more under another name.
  device.pickFile(csv('copy.csv', `New palm oil,${category},987,40`, ...faults));
  await press('Choose file');
  await see('copy.csv');
  await press('Import now');
  await press('Cancel');
  expect(sent()).toBe(before);
  // Corrected, and as long as it was.
  device.pickFile(csv('STOCK.CSV', `Old palm oil,${category},988,40`, ...faults));
  await press('Choose file');
  await see('STOCK.CSV');
  await press('Import now');
  await see('1 of 26 rows were imported.');
});

test('no other file is chosen while one is being tried out', async () => {
  const { device, holdReplies, press, see } = await openPage(ProductImportPage, { as: 'owner' });
  device.pickFile(csv('first.csv'));
  await press('Choose file');
  await see('first.csv');
  const answer = holdReplies('/stores/101/products/import/');
  await press('Run validation');
  device.pickFile(csv('second.csv'));
  await press('Choose file');
  await press('Clear');
  await see('first.csv');
  answer();
  await see('Processed rows: 0');
  await see('first.csv');
});

const Doors = withDoors(ProductImportPage);

test('a file that is still being imported is not imported beside that from the page opened anew', async () => {
  const { backend, device, holdCall, press, see, asked } = await openPage(Doors, { as: 'owner' });
  const choose = async () => {
    device.pickFile(csv('stock.csv', `Shea oil,${backend.data.stores.get(101)?.categories[0]},989,40`));
    await press('Choose file');
    await see('stock.csv');
    await fireEvent(screen.getByLabelText('Dry run'), 'valueChange', false);
    await press('Import now');
  };
  const isSent = () => asked().filter((call) => call.endsWith('/import/')).length;
  const arrive = holdCall({ method: 'POST', path: '/stores/*/products/import/' });
  await choose();
  await waitFor(() => expect(isSent()).toBe(1));
  await press('Leave');
  await press('Come back');
  await choose();
  await see('Import this file again?');
  await press('Cancel');
  arrive();
  await see(/^\S+: 1 of 1 rows were imported\.$/);
  expect(isSent()).toBe(1);
  // The app may end before its user has read of it.
  expect(Object.keys((await readStorage('app.requests.open-bookings.v1')) ?? {})).toHaveLength(1);
});

test('a file that was saved since it was chosen has to be chosen again', async () => {
  const { device, press, see, asked } = await openPage(ProductImportPage, { as: 'owner' });
  const file = csv('stock.csv');
  file.slice = () => ({ arrayBuffer: () => Promise.reject(new Error('It has changed.')) }) as unknown as Blob;
  device.pickFile(file);
  await press('Choose file');
  await press('Run validation');
  await see('The file has changed. Choose it again.');
  expect(asked().some((call) => call.endsWith('/import/'))).toBe(false);
});

test('the page opens for what it was called with', () => {
  expect(resolveInitialMode(undefined, 12)).toBe('variants_only');
  expect(resolveInitialMode('products_and_variants', 12)).toBe('products_and_variants');
  expect(resolveInitialMode('unknown', 0)).toBe('products_and_variants');
});

test.each([
  ['STOCK.XLSX', true],
  ['stock.xls', false],
  ['stock.csv.txt', false],
  [undefined, false],
])('%s may be imported: %s', (name, isSupported) => {
  expect(isSupportedFileName(name)).toBe(isSupported);
});
