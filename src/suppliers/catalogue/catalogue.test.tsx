import { screen, waitFor } from '@testing-library/react-native';
import type { SupplierCatalogItem } from '@/records/supplier';
import { holdReadingMoment } from '@/testing/hold-reading-moment';
import { createBackend, openPage } from '@/testing/open-page';
import { signedIn } from '../../../dev-backend/testing';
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
  await see('Is it there already?');
  await see(/ yd/);
  await press('Yes');
  expect(asked().filter((call) => call.includes('/import/'))).toHaveLength(1);
  await see('Select catalog items to import.');

  // What is there already keeps its price, and nobody reads that it has a new one.
  await type('Markup %', '50');
  await press(/5 yd · Wholesale/);
  await press('Import (1)');
  await see(/^\S.* 5 yd The same goods under two entries are counted twice/);
  await press('Go on');
  await see(/^Main has this already: .* 5 yd\. Leave it out, and change its price there\.$/);
  await see('Import (1)');
});

test('the cost stands in for a wholesale price, and what was typed for one variant is none of the next', async () => {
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
  await type('Wholesale price', '33000');
  await type('Minimum order qty', '7');
  await press(/^Variant, /);
  await press(/10 yd/);
  await waitFor(() => expect(price()).toMatch(/35,750/));
  expect(screen.getByLabelText('Minimum order qty').props.value).toBe('1');
  await type('Wholesale price', '41000');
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

test.each([
  ['Vacuum flask', /500 mL/, '5600.50'],
  ['Aluminium pot set', undefined, '21500.00'],
])('%s is offered from 12 units on, and no cheaper than before', async (product, variant, supplier_price) => {
  const { backend, press, see, type } = await openPage(SupplierCatalogManagePage, { as: 'supplier' });
  await press('Product');
  await press(product);
  if (variant) {
    await press('Variant');
    await press(variant);
  }
  await waitFor(() => expect(screen.getByLabelText('Wholesale price').props.value).not.toBe(''));
  await type('Minimum order qty', '12');
  await press('Publish to catalog');
  await see('Catalog item saved.');
  expect(backend.data.catalogItems.where('moq', 12)).toMatchObject([{ supplier_price }]);
});

test('of two products of one name in two stores, each keeps its own terms', async () => {
  const backend = createBackend();
  const { catalogItems, products, stores, variants } = backend.data;
  const flask = products.find(({ title }) => title === 'Vacuum flask');
  const size = variants.find(({ product }) => product === flask?.id);
  const store = stores.get(flask?.home);
  const offer = catalogItems.find(({ variant }) => variant === size?.id);
  if (!flask || !size || !store || !offer) throw new Error('There is no flask');
  const copyOf = <Row extends { id: number }>({ id: _, ...row }: Row) => row;
  const annex = stores.insert({ ...copyOf(store), name: 'Annex' }).id;
  const theirs = products.insert({ ...copyOf(flask), home: annex }).id;
  const own = catalogItems.insert({ ...copyOf(offer), supplier_price: '9000.00' });
  catalogItems.update(offer.id, { variant: variants.insert({ ...copyOf(size), product: theirs }).id });

  const { press, see, type } = await openPage(SupplierCatalogManagePage, { as: 'supplier', backend });
  await press('Product');
  await press('Vacuum flask');
  await press('Variant');
  await press(/500 mL/);
  await see('Another product has the same name. Enter the terms of this one.');
  await type('Minimum order qty', '12');
  await press('Publish to catalog');
  await see('Enter a wholesale price.');
  await type('Wholesale price', '9500');
  await waitFor(() => expect(screen.getByRole('button', { name: 'Publish to catalog' })).toBeEnabled());
  await press('Publish to catalog');
  await see('Catalog item saved.');
  expect([offer, own]).toMatchObject([{ supplier_price: '5600.50' }, { supplier_price: '9500', moq: 12 }]);
});

test('who changes the minimum order leaves the price that a colleague has set meanwhile', async () => {
  const { backend, press, see, type } = await openPage(SupplierCatalogManagePage, { as: 'supplier' });
  await press('Product');
  await press('Vacuum flask');
  await press('Variant');
  await press(/500 mL/);
  await waitFor(() => expect(screen.getByLabelText('Wholesale price').props.value).toMatch(/5,600/));
  await type('Minimum order qty', '12');
  const { catalogItems } = backend.data;
  const offer = catalogItems.find(({ supplier_price }) => supplier_price === '5600.50');
  catalogItems.update(offer?.id ?? 0, { supplier_price: '7000.00', moq: 3 });
  await press('Publish to catalog');
  await see(/^It is already offered on other terms: 500 mL · Wholesale price 7000.00 · MOQ 3\./);
  await waitFor(() => press('Publish to catalog').then(() => expect(offer?.moq).toBe(12)));
  expect(offer?.supplier_price).toBe('7000.00');
});

test.each([
  ['before it is chosen', true],
  ['while its terms are entered', false],
])('what a colleague renames %s keeps the price at which it is offered', async (_, isBefore) => {
  const { backend, press, see, type } = await openPage(SupplierCatalogManagePage, { as: 'supplier' });
  const { catalogItems, products, variants } = backend.data;
  const plate = products.find(({ title }) => title === 'Melamine plate')?.id ?? 0;
  const white = variants.where('product', plate).find(({ color }) => /white/i.test(color));
  const offer = catalogItems.find(({ variant }) => variant === white?.id);
  const before = offer?.supplier_price;
  const rename = () => products.update(plate, { title: 'Melamine plate 25 cm' });
  await press('Product');
  if (isBefore) {
    // The catalogue is loaded anew, the list of products isn't.
    await press('Aluminium pot set');
    rename();
    await press('Publish to catalog');
    await see('Catalog item saved.');
    await waitFor(() => expect(screen.getAllByText('Melamine plate 25 cm')).toHaveLength(2));
    await press('Product');
  }
  await press('Melamine plate');
  await press('Variant');
  await press(/White/);
  await see('Offered under this name at this price.');
  if (!isBefore) rename();
  await type('Minimum order qty', '36');
  await waitFor(() => expect(screen.getByRole('button', { name: 'Publish to catalog' })).toBeEnabled());
  await press('Publish to catalog');
  await waitFor(() => expect(offer).toMatchObject({ supplier_price: before, moq: 36 }));
});

test.each([
  ['what a colleague has offered meanwhile, another size of it, is not taken for it', 'request', '10 yd'],
  ['it is there, and needs no second one', 'reply', undefined],
] as const)('an offer got no answer: %s', async (_, drop, theirs) => {
  const backend = createBackend();
  const { catalogItems, products, variants } = backend.data;
  const brocade = products.find(({ title }) => title === 'Guinea brocade')?.id;
  const isOfBrocade = ({ variant }: { variant: number }) => variants.get(variant)?.product === brocade;
  catalogItems.removeWhere(isOfBrocade);
  const { press, see, type } = await openPage(SupplierCatalogManagePage, { as: 'supplier', backend });
  await press('Product');
  await press('Guinea brocade');
  await press('Variant');
  await press(/5 yd/);
  await type('Wholesale price', '41000');
  backend.setFaults([{ method: 'POST', path: '/organizations/*/catalog/', drop, times: 1 }]);
  await press('Publish to catalog');
  if (theirs) {
    await see(/^No answer came/);
    const variant_id = variants.where('product', brocade ?? 0).at(-1)?.id;
    const offer = { variant_id, supplier_price: '80000', moq: 1, is_published: true };
    await signedIn(backend, 'supplier', 13).call('POST', '/organizations/13/catalog/', offer);
    await waitFor(() => expect(screen.getByRole('button', { name: 'Publish to catalog' })).toBeEnabled());
    await press('Publish to catalog');
    await see(/ Guinea brocade, 10 yd, \D*80,000/);
    await press('No');
    await see('Catalog item saved.');
  } else await see(/^This is there already: Guinea brocade, 5 yd, \D*41,000/);
  const prices = catalogItems.filter(isOfBrocade).map(({ supplier_price }) => Number(supplier_price));
  expect(prices).toEqual(theirs ? [80_000, 41_000] : [41_000]);
});

test('what is being imported or published is neither added to nor corrected', async () => {
  const backend = createBackend();
  const supplier = backend.data.organizations.find(({ name }) => name === 'Balogun Wholesale');
  const params = { supplierOrgId: supplier?.id };
  const browse = await openPage(SupplierCatalogBrowsePage, { as: 'owner', backend, params });
  await browse.press(/12 yd · Wholesale/);
  const letImport = browse.holdReplies('/organizations/11/catalog/import/');
  await browse.press('Import (1)');
  await browse.press(/5 yd · Wholesale/);
  await browse.see('Import (1)');
  letImport();
  await browse.see('Products were added to your store.');

  const { holdReplies, press, see, type } = await openPage(SupplierCatalogManagePage, { as: 'supplier' });
  await press('Product');
  await press('Guinea brocade');
  await press('Variant');
  await press(/5 yd/);
  await type('Wholesale price', '5000');
  const letPublish = holdReplies('/organizations/13/catalog/');
  await press('Publish to catalog');
  await type('Wholesale price', '5500');
  expect(screen.getByLabelText('Wholesale price').props.value).toMatch(/5,000/);
  letPublish();
  await see('Catalog item saved.');
});

test('products that a colleague has imported meanwhile are not taken for those that never arrived', async () => {
  const backend = createBackend();
  const { data } = backend;
  const supplier = data.organizations.find(({ name }) => name === 'Balogun Wholesale');
  const params = { supplierOrgId: supplier?.id };
  const { press, see } = await openPage(SupplierCatalogBrowsePage, { as: 'owner', backend, params });
  await press(/12 yd · Wholesale/);
  backend.setFaults([{ method: 'POST', path: '/organizations/*/catalog/import/', drop: 'request', times: 1 }]);
  await press('Import (1)');
  await see(/^No answer came/);
  const partner = signedIn(backend, 'partner', 11);
  const catalog = await partner.call('GET', `/organizations/11/suppliers/${supplier?.id}/catalog/`);
  const smaller = (catalog.body as SupplierCatalogItem[]).filter(({ variant_label: label }) => label === '6 yd');
  const body = { store_id: 101, catalog_item_ids: smaller.map(({ id }) => id), markup_percent: 20 };
  await partner.call('POST', '/organizations/11/catalog/import/', body);
  await press('Import (1)');
  await see('Is it there already?');
  await press('No');
  await see('Products were added to your store.');
  expect(data.catalogImports.where('store', 101).slice(-2)).toHaveLength(2);
});

test('what was chosen at one price is not imported at another that came out of sight', async () => {
  const backend = createBackend();
  const { catalogItems, organizations } = backend.data;
  const supplierOrgId = organizations.find(({ name }) => name === 'Balogun Wholesale')?.id;
  const page = await openPage(SupplierCatalogBrowsePage, { as: 'owner', backend, params: { supplierOrgId } });
  await page.press(/12 yd · Wholesale price 10780.00/);
  await page.type('Search catalog', 'melamine');
  const offer = catalogItems.find(({ supplier_price }) => supplier_price === '10780.00');
  catalogItems.update(offer?.id ?? 0, { supplier_price: '99000.00' });
  await page.renew();
  await waitFor(() => expect(page.asked().filter((call) => call.endsWith('/catalog/'))).toHaveLength(2));
  await page.press('Select all');
  await page.press('Import (3)');
  await page.see(/ 12 yd costs 99000\.00 now, no longer 10780\.00\./);
  await page.press('Import (3)');
  await page.see('Products were added to your store.');
});

test('what the supplier has changed meanwhile is seen before anything is imported', async () => {
  const backend = createBackend();
  const { catalogImports, catalogItems, organizations, products, variants } = backend.data;
  const supplierOrgId = organizations.find(({ name }) => name === 'Balogun Wholesale')?.id;
  const before = catalogImports.all().length;
  const { press, see } = await openPage(SupplierCatalogBrowsePage, { as: 'owner', backend, params: { supplierOrgId } });
  await press(/12 yd · Wholesale price 10780.00/);
  const offer = catalogItems.find(({ supplier_price }) => supplier_price === '10780.00');
  catalogItems.update(offer?.id ?? 0, { supplier_price: '20780.00' });
  await press('Import (1)');
  await see(/ 12 yd costs 20780\.00 now, no longer 10780\.00\./);
  await see(/12 yd · Wholesale price 20780.00/);
  products.update(variants.get(offer?.variant)?.product ?? 0, { title: 'Linen' });
  await press('Import (1)');
  await see(/ 12 yd is Linen 12 yd now\. Press again/);
  expect(catalogImports.all()).toHaveLength(before);
  await press('Import (1)');
  await see('Products were added to your store.');
});
