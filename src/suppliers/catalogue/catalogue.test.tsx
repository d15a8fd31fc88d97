import { screen, waitFor } from '@testing-library/react-native';
import { holdReadingMoment } from '@/testing/hold-reading-moment';
import { createBackend, openPage } from '@/testing/open-page';
import { SupplierCatalogBrowsePage } from './catalog-browse-page';
import { SupplierCatalogManagePage } from './catalog-manage-page';

test('what is chosen of a catalogue is imported once, with two taps and where the answer is lost', async () => {
  const backend = createBackend();
  const { data } = backend;
  const supplier = data.organizations.find(({ name }) => name === 'Balogun Wholesale');
  const params = { supplierOrgId: supplier?.id };
  const { asked, doubleTap, press, see, type } = await openPage(SupplierCatalogBrowsePage, {
    as: 'owner',
    backend,
    params,
  });
  await see(/12 yd · Wholesale price 10780.00 · MOQ 1/);
  await type('Markup %', '12.5');
  // All that is found, and nothing beside it.
  await type('Search catalog', 'melamine');
  await press('Select all');
  await see('Import (2)');
  await press('Clear all');
  await type('Search catalog', '');
  await press(/5 yd · Wholesale/);
  await press(/12 yd · Wholesale/);
  backend.setFaults([{ method: 'POST', path: '/organizations/*/catalog/import/', drop: 'reply', times: 1 }]);
  await doubleTap('Import (2)');
  await see('Is this yours?');
  await see(/ yd/);
  await press('Yes');
  expect(asked().filter((call) => call.includes('/import/'))).toHaveLength(1);
  await see('Select catalog items to import.');

  // What is there already keeps its price, and nobody reads that it has a new one.
  await type('Markup %', '50');
  await press(/5 yd · Wholesale/);
  await press('Import (1)');
  await see('What you chose is in Main already. Change its price there.');
  await see('Import (1)');
});

test('the cost stands in for a wholesale price, and never in place of a typed one', async () => {
  const { backend, press, see, type } = await openPage(SupplierCatalogManagePage, { as: 'supplier' });
  await press('Publish to catalog');
  await see('Choose a product variant to publish.');
  await press('OK');
  await press('Product');
  await press('Guinea brocade');
  await press('Variant');
  await press(/5 yd/);
  const price = () => screen.getByLabelText('Wholesale price').props.value;
  await waitFor(() => expect(price()).not.toBe(''));
  await type('Wholesale price', '41000');
  await press('Variant');
  await press(/10 yd/);
  expect(price()).toMatch(/41,000/);
  await type('Minimum order qty', '12.5');
  await press('Publish to catalog');
  await see('Enter a whole number.');
  await type('Minimum order qty', '1,000');
  const endMoment = holdReadingMoment();
  await press('Publish to catalog');
  await see('Catalog item saved.');
  // The form is empty: a second tap that comes late asks for nothing.
  await waitFor(() => expect(price()).toBe(''));
  await press('Publish to catalog');
  expect(screen.queryByText('Choose a product variant to publish.')).toBeNull();
  endMoment();
  expect(backend.data.catalogItems.filter(({ supplier_price }) => supplier_price === '41000')).toMatchObject([
    { moq: 1000 },
  ]);
});
