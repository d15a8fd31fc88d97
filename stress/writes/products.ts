/*
 * Describes writes to products, variants and stock as data: the page and role, what to fill in,
 * what to press last, the request that should go out, and a number read from the backend's tables
 * that shows the effect. The prepare and params steps search the same tables, so a row that
 * prepare changes must still match the lookup in params. Stock entries are built by onVariant and
 * add or replace keys after the spread, while entries that need a product without stock history
 * share unsold. Besides the tables, the counter of import files is the one state that lasts
 * between runs.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { ArchivedProductDetailPage } from '@/products/archives/archived-product-page';
import { ProductDetailsPage } from '@/products/details/product-details-page';
import { VariantDetailsPage } from '@/products/details/variant-details-page';
import { ProductFormPage } from '@/products/form/product-form-page';
import { ProductImportPage } from '@/products/import/import-page';
import { ProductVariantsPage } from '@/products/variants/product-variants-page';
import { StoreIndexScreen } from '@/stores/store-profile/store-profile';
import type { Backend } from '../../dev-backend/backend';
import type { Write } from './play';

type Data = Backend['data'];

/**
 * These ids must exist in the backend's data: MAIN is compared with the store of a movement, and
 * DRESS is used as a key of the products table.
 */
const MAIN = 101;
const DRESS = 20_001;

/** Of the variant that the rows below are about, some units lie damaged in the main store. */
const damagedIn = ({ movements }: Data) =>
  movements.find((movement) => movement.store === MAIN && movement.damaged > 0);
/**
 * Gives 0 when the main store has no movement with damaged units, so the lookup itself does not
 * throw.
 */
const damaged = (data: Data) => damagedIn(data)?.variant ?? 0;

/**
 * Builds everything but the call, which each user adds after the spread. Because later keys win,
 * an entry can also replace prepare or done there, as the price and threshold entries do.
 */
const onVariant = (
  name: string,
  button: string,
  fill: Pick<Write, 'enter'>['enter'],
  press = ['Apply'],
): Omit<Write, 'call'> => ({
  name,
  as: 'manager',
  page: VariantDetailsPage,
  // Five is above zero, so damagedIn still finds this same movement when params asks again. It
  // also covers the restore entry, whose two quantities, 1 and 2, come to 3.
  prepare: (data) => data.movements.update(damagedIn(data)?.id ?? 0, { damaged: 5 }),
  params: (data) => ({ variantId: damaged(data) }),
  // The button opens the form first, because the fields that fill types into belong to it. Fill
  // may be undefined, and then nothing is typed.
  enter: async (page) => {
    await page.press(button);
    await fill?.(page);
  },
  press,
  // Counts movements over all stores, which suits a write that adds a row. The transfer entry
  // replaces this with a count for one store.
  done: ({ movements }) => movements.all().length,
});

/** A product with which nothing was done yet, in the store where the owner works. */
const unsold: Pick<Write, 'prepare' | 'params'> = {
  // The owner is moved to store 102 because params below opens the product in that store. The two
  // have to change together.
  prepare: ({ products, variants, movements, batches, users }) => {
    const owner = users.find(({ email }) => email.startsWith('owner@'));
    if (owner) owner.store = 102;
    // The variants themselves stay. Their ids are gathered first, and then the movements and
    // batches that point at them are removed, so the product keeps its sizes but has no stock
    // history.
    const ids = variants.where('product', maskOf({ products })).map(({ id }) => id);
    for (const rows of [movements, batches]) rows.removeWhere(({ variant }) => ids.includes(variant));
  },
  params: (data) => ({ productId: maskOf(data), storeId: 102 }),
};

/**
 * Stands below unsold, which works because unsold calls it inside arrow functions that run after
 * this module has loaded. The title is the key here, so renaming the product in the data makes
 * this give 0.
 */
const maskOf = ({ products }: Pick<Data, 'products'>) =>
  products.find(({ title }) => title === 'Carved wall mask')?.id ?? 0;

/**
 * Lives as long as the module and is not reset here, so each import in one run gets a file of
 * different length.
 */
let filesMade = 0;

export const products: Write[] = [
  {
    name: 'a product',
    as: 'manager',
    page: ProductFormPage,
    enter: async ({ device, type, press }) => {
      // The picture has to be waiting on the device before Library is pressed, since that press is
      // what asks for a file.
      device.pickFile(new File(['picture'], 'rice.jpg', { type: 'image/jpeg' }));
      await press('Library');
      await type('Enter product title', 'Basmati');
      await press(/^Product category/);
      await press('Bags');
    },
    press: ['Create product'],
    call: /^POST .*\/products\/$/,
    // Counting by title leaves out the row made with the other title, Jasmine, and products that
    // were there before.
    done: ({ products }) => products.filter(({ title }) => title === 'Basmati').length,
    record: { in: 'products', corrected: { category: 'rings' }, other: { 'Enter product title': 'Jasmine' } },
  },
  {
    name: 'a product is changed',
    as: 'manager',
    page: ProductFormPage,
    // The product id turns the same form page from creating into editing: the button becomes Save
    // changes and the request a PATCH instead of a POST.
    params: () => ({ productId: DRESS }),
    enter: ({ type }) => type('Enter product title', 'Ankara gown'),
    press: ['Save changes'],
    call: /^PATCH .*\/products\/\d+\/$/,
    done: ({ products }) => products.filter(({ title }) => title === 'Ankara gown').length,
    isChange: true,
  },
  {
    name: 'a product is copied',
    as: 'owner',
    page: StoreIndexScreen,
    enter: async ({ openTab, press }) => {
      await openTab('products');
      await press('Actions for Goose-feather pillow');
    },
    press: ['Duplicate product'],
    call: /^POST .*\/duplicate\/$/,
    done: ({ products }) => products.all().length,
    record: { in: 'products', corrected: { title: 'Pillow' } },
  },
  {
    name: 'a product is deleted',
    as: 'owner',
    page: ProductDetailsPage,
    ...unsold,
    press: ['Delete', 'Delete'],
    call: /^POST .*\/hard-delete\/$/,
    // Negated so that a removal makes the number go up: with 40 products it is -40, and after one
    // is deleted it is -39.
    done: ({ products }) => -products.all().length,
    isChange: true,
  },
  {
    name: 'a product is put away',
    as: 'owner',
    page: ProductDetailsPage,
    ...unsold,
    // The archive button stays behind two checks, a box to agree to and the product's name to
    // type. The name is typed in small letters although the prompt shows a capital.
    enter: async ({ press, type }) => {
      await press('Archive');
      await press(/I understand/);
      await type('Type "Carved wall mask" to confirm', 'carved wall mask');
    },
    press: ['Archive product'],
    call: /^DELETE .*\/products\/\d+\/$/,
    // Putting away is a DELETE request that marks the row with a time, so marked rows are counted
    // here, not missing ones as for the hard delete.
    done: ({ products }) => products.filter(({ archived_at }) => Boolean(archived_at)).length,
    isChange: true,
  },
  {
    name: 'a product comes back',
    as: 'manager',
    page: ArchivedProductDetailPage,
    // The product must be archived before it can come back. Any non-empty time would do for done,
    // which just tests whether there is one.
    prepare: ({ products }) => products.update(DRESS, { archived_at: '2026-11-02T09:00:00Z' }),
    params: () => ({ productId: DRESS }),
    press: ['Restore product'],
    call: /^POST .*\/restore\/$/,
    done: ({ products }) => (products.get(DRESS)?.archived_at ? 0 : 1),
    isChange: true,
  },
  {
    name: 'a variant',
    as: 'manager',
    page: ProductVariantsPage,
    params: () => ({ productId: DRESS }),
    // Walks three steps, size, quantity and prices, with Continue between them. It stops on the
    // prices, where Save variant is.
    enter: async ({ press, type }) => {
      await press('Add new variant');
      await press('Custom size');
      await type(/^Custom size value/, '38');
      await press('Continue');
      await type('Variant quantity', '12');
      await press('Continue');
      await type(/^Cost price/, '2000');
      await type(/^Final price/, '3000');
      await type(/^Initial price/, '3500');
    },
    press: ['Save variant'],
    call: /^POST .*\/variants\/$/,
    done: ({ variants }) => variants.all().length,
    record: {
      in: 'variants',
      corrected: { barcode: '0042' },
      // Goes back from the prices to the size, changes 38 to 40 and comes forward again. Quantity
      // and prices are not typed anew, so this relies on the page keeping them.
      other: async ({ press, type }) => {
        await press('Go back');
        await press('Go back');
        await type(/^Custom size value/, '40');
        await press('Continue');
        await press('Continue');
      },
    },
  },
  {
    name: 'a variant is changed',
    as: 'manager',
    page: ProductVariantsPage,
    params: () => ({ productId: DRESS }),
    enter: async ({ press, type }) => {
      await press(/^Size: md/);
      await press('Continue');
      await type('Barcode number', '0042');
    },
    press: ['Save variant'],
    call: /^PATCH .*\/variants\/\d+\/$/,
    // The barcode is compared as text, so its leading zeros count: 42 would not match.
    done: ({ variants }) => variants.filter(({ barcode }) => barcode === '0042').length,
    isChange: true,
  },
  {
    name: 'the attributes of a product',
    as: 'manager',
    page: ProductVariantsPage,
    params: () => ({ productId: DRESS }),
    enter: async ({ press }) => {
      await press(/^Product attributes/);
      await press(/^Color/);
      await press('Close');
    },
    press: ['Save changes'],
    call: /^PATCH .*\/products\/\d+\/$/,
    // Looks at how many attributes there are, not which, so the press on Color has to add one for
    // the number to rise.
    done: ({ products }) => products.get(DRESS)?.attributes.length ?? 0,
    isChange: true,
  },
  {
    name: 'a variant is put away',
    as: 'owner',
    page: ProductDetailsPage,
    ...unsold,
    enter: ({ press }) => press('Actions for Large'),
    press: ['Archive variant', 'Archive'],
    call: /^DELETE .*\/variants\/\d+\/$/,
    done: ({ variants }) => variants.filter(({ archived_at }) => Boolean(archived_at)).length,
    isChange: true,
  },
  {
    name: 'a variant is copied',
    as: 'owner',
    page: ProductDetailsPage,
    ...unsold,
    enter: async () => {
      // A copy has the same name.
      const [menu] = await screen.findAllByLabelText('Actions for Large');
      // The query already rejects when no menu appears in time, so this check mainly satisfies the
      // type of an array element that may be undefined.
      if (menu) await fireEvent.press(menu);
    },
    press: ['Duplicate variant'],
    call: /^POST .*\/duplicate\/$/,
    done: ({ variants }) => variants.all().length,
    record: { in: 'variants', corrected: { barcode: '0042' } },
  },
  {
    ...onVariant('stock is received', 'Receive stock', ({ type }) => type('Stock quantity', '40')),
    call: /^POST .*\/restock\/$/,
    record: { in: 'movements', other: { 'Stock quantity': '41' } },
  },
  {
    ...onVariant('stock is written off', 'Adjust Stock', async ({ press, type }) => {
      // Choosing a reason is what sets this entry apart from the stock count below, which opens
      // the same form, leaves the reason alone and types the new total. Both send the same
      // request.
      await press(/^Adjustment reason/);
      await press('Damaged');
      await type('Quantity', '1');
    }),
    call: /^POST .*\/adjust\/$/,
    record: { in: 'movements', other: { Quantity: '2' } },
  },
  {
    ...onVariant('stock is counted', 'Adjust Stock', ({ type }) => type(/^Set quantity to/, '77')),
    call: /^POST .*\/adjust\/$/,
    isChange: true,
  },
  {
    ...onVariant('damaged stock is restored', 'Restore Lost or Damaged Stock', ({ type }) => type('Quantity', '1')),
    call: /^POST .*\/restore\/$/,
    record: { in: 'movements', other: { Quantity: '2' } },
  },
  {
    ...onVariant(
      'stock goes to another store',
      'Transfer Stock to Another Store',
      ({ type }) => type('Quantity', '2'),
      ['Transfer'],
    ),
    call: /^POST .*\/transfers\/$/,
    // One movement in each store.
    done: ({ movements }) => movements.filter(({ store }) => store === MAIN).length,
    record: { in: 'movements', other: { Quantity: '1' } },
  },
  {
    ...onVariant('a price is changed', 'Edit Price', ({ type }) => type('Final price', '9'), ['Save']),
    // Replaces the shared prepare. The final price starts at 20, so the variant does not count as
    // changed until 9 is saved, and 9 still lies above the cost of 5.
    prepare: (data) => data.variants.update(damaged(data), { price: { cost: 5, initial: 30, final: 20 } }),
    call: /^POST .*\/price\/$/,
    done: ({ variants }) => variants.filter(({ price }) => price.final === 9).length,
    isChange: true,
  },
  {
    ...onVariant(
      'a threshold is changed',
      'Change Low-stock Threshold',
      ({ type }) => type('Low stock threshold', '77'),
      ['Save'],
    ),
    call: /^PATCH .*\/threshold\/$/,
    // The threshold is read from the shelves, not from the variant.
    done: ({ shelves }) => shelves.filter(({ low_stock_threshold }) => low_stock_threshold === 77).length,
    isChange: true,
  },
  {
    name: 'products are imported',
    as: 'owner',
    page: ProductImportPage,
    // The app knows a file by what it holds, as long as it runs: here each comes first.
    prepare: () => {
      filesMade += 1;
    },
    // The first run ends the text with one line break, the third with three, so the content
    // differs while the single row of 40 units stays the same. The file name is awaited before
    // going on, because the switch for the dry run is then looked up without waiting.
    enter: async ({ device, press, see }) => {
      const rows = 'product_title,category_name,price_final,quantity\nNew palm oil,bags,987,40'.concat(
        '\n'.repeat(filesMade),
      );
      device.pickFile(new File([rows], 'stock.csv', { type: 'text/csv' }));
      await press('Choose file');
      await see('stock.csv');
      await fireEvent(screen.getByLabelText('Dry run'), 'valueChange', false);
    },
    press: ['Import now'],
    call: /^POST .*\/import\/$/,
    done: ({ movements }) => movements.all().length,
  },
];
