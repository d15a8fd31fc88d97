import { fireEvent, screen } from '@testing-library/react-native';
import { openPage } from '@/testing/open-page';
import { isSupportedFileName, resolveInitialMode } from './import-file';
import { ProductImportPage } from './import-page';

const csv = (name: string, ...rows: string[]) =>
  new File([['product_title,category_name,price_final,quantity', ...rows].join('\n')], name, { type: 'text/csv' });

test('a file is validated, then imported, and its errors are listed by row', async () => {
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
  const refusal = { status: 400, body: { detail: 'This file is too large.' } };
  backend.setFaults([{ method: 'POST', path: '/stores/*/products/import/', times: 1, ...refusal }]);
  await press('Import now');
  await see('Import failed');
  await see('This file is too large.');
  await press('OK');
  await see('Failed rows: 25');
  await press('Import now');
  await see('Created variants: 1');
  expect(units()).toEqual([40]);
});

test('variants are imported into the store of the page, or not at all', async () => {
  const params = { productId: 20_001, storeId: 102 };
  const { press, see, asked } = await openPage(ProductImportPage, { as: 'owner', params });
  await see(/^You're about to switch to this store Annex/);
  await press('Cancel');
  await see('Creates products and variants from each row.');
  await press('Variants only');
  await press('Switch');
  await see('Imports variants for a selected product.');
  expect(asked()).toContain('POST /users/set_current_store/');
});

test('the address sets the first mode', () => {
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
