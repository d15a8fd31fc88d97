import { screen, waitFor } from '@testing-library/react-native';
import { createBackend, openPage } from '@/testing/open-page';
import { SupplierCatalogBrowsePage } from './catalog-browse-page';
import { SupplierCatalogManagePage } from './catalog-manage-page';

const priceShown = () => screen.getByLabelText('Wholesale price').props.value;

test('the chosen items of a catalog are imported with one call, and a second import is refused', async () => {
  const backend = createBackend();
  const supplier = backend.data.organizations.find(({ name }) => name === 'Balogun Wholesale');
  const params = { supplierOrgId: supplier?.id };
  const page = await openPage(SupplierCatalogBrowsePage, { as: 'owner', backend, params });
  const { asked, doubleTap, press, see, type } = page;
  await see('12 yd · 10780.00 · MOQ 1');
  await type('Markup %', '12.5');
  // The select and the rows change one choice.
  await press('Products to import');
  await press('Guinea brocade · 5 yd (32500.00)');
  await press('Melamine plate · White (950.00)');
  await press('Done');
  await press(/^White · /);
  await press(/12 yd · /);
  const before = asked().length;
  await doubleTap('Import (2)');
  await see('Products were added to your store.');
  expect(asked()[before]).toMatch(/^POST .*\/import\/$/);
  expect(backend.calls[before]?.body).toMatchObject({ markup_percent: 12.5 });
  expect(asked().filter((call) => call.includes('/import/'))).toHaveLength(1);

  await press(/5 yd · /);
  await press('Import (1)');
  await see(/^Main has this already: .* 5 yd\. Leave it out, and change its price there\.$/);
  await see('Import (1)');
});

test('a new item begins with its cost as the price, and each variant with its own', async () => {
  const { backend, press, see, type } = await openPage(SupplierCatalogManagePage, { as: 'supplier' });
  await press('Publish to catalog');
  await see('Choose a product variant to publish.');
  await press('OK');
  await press('Product');
  await press('Guinea brocade');
  await press('Variant');
  await press(/5 yd/);
  await waitFor(() => expect(priceShown()).not.toBe(''));
  await type('Wholesale price', '33000');
  await press(/^Variant, /);
  await press(/10 yd/);
  await waitFor(() => expect(priceShown()).toMatch(/35,750/));
  await type('Wholesale price', '41000');
  await type('Minimum order qty', '');
  await press('Publish to catalog');
  await see('Catalog item saved.');
  await waitFor(() => expect(priceShown()).toBe(''));
  expect(backend.data.catalogItems.filter(({ supplier_price }) => supplier_price === '41000')).toMatchObject([
    { moq: 1 },
  ]);
});

test.each([
  ['Vacuum flask', /500 mL/, '5600.50'],
  ['Aluminium pot set', undefined, '21500.00'],
])('%s keeps its wholesale price when only the minimum order changes', async (product, variant, supplier_price) => {
  const { backend, press, see, type } = await openPage(SupplierCatalogManagePage, { as: 'supplier' });
  await press('Product');
  await press(product);
  if (variant) {
    await press('Variant');
    await press(variant);
  }
  await waitFor(() => expect(priceShown()).not.toBe(''));
  await type('Minimum order qty', '12');
  await press('Publish to catalog');
  await see('Catalog item saved.');
  expect(backend.data.catalogItems.where('moq', 12)).toMatchObject([{ supplier_price }]);
});
