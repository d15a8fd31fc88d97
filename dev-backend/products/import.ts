/*
 * Imports products and variants from a CSV file or a workbook, and hands out empty templates for
 * such files. readLines turns the file into rows keyed by column name, and importFile takes them
 * one by one, so a later row sees what an earlier one created. A failing row is noted in the
 * result and the others go on. A dry run creates its rows like a real import and removes them at
 * the end, which lets it find the same conflicts between rows.
 */
import { parse } from 'papaparse';
import { z } from 'zod';
import { isDeepEqual } from '@/core/formats/lists';
import type { ProductImportResult } from '@/records/product';
import type { VariantPrice } from '@/records/variant';
import { form, part, type SentFile } from '../core/body';
import { roundMoney } from '../core/money';
import { invalid } from '../core/refusal';
import { get, type MemberCall, post } from '../core/route';
import { keepOnShelf, receive } from '../inventory/booking';
import { shelfOf } from '../inventory/stock';
import { categoryValue } from '../stores/categories';
import type { StoreRow } from '../stores/rows';
import { addVariant, newVariant, priceFault, removeForGood } from './add';
import { productsOf, setsPrices } from './records';
import { attributes, type ProductRow, type VariantRow } from './rows';
import { comparable, hasEqualAttributes, missingTrait, shortTitle, type Traits } from './titles';

const variantColumns = [
  'variant_size',
  'variant_color',
  'dimension_length',
  'dimension_width',
  'dimension_height',
  'dimension_unit',
  'weight_value',
  'weight_unit',
  'volume_value',
  'volume_unit',
  'group_quantity_value',
  'group_quantity_unit',
  'packaged_value',
  'packaged_unit',
  'price_cost',
  'price_initial',
  'price_final',
  'quantity',
  'low_stock_count',
  'custom_size',
  'custom_dimension',
  'custom_weight',
  'custom_volume',
  'custom_group_quantity',
  'custom_packaged',
];
/**
 * Left out of the template for a single product, because there the product comes from the path.
 */
const productColumns = ['product_id', 'product_title', 'category_id', 'category_name', 'attributes', 'price_type'];

/** The cells of a row by their columns. */
type Line = Record<string, string>;

async function readLines(file: SentFile): Promise<Line[]> {
  const bytes = Buffer.from(await file.arrayBuffer());
  // Workbooks are ZIP archives, which begin with the letters PK. The content decides, not the file
  // name.
  const isWorkbook = bytes.toString('latin1', 0, 2) === 'PK';
  // The default for titles makes an empty file fail the check below with a proper refusal.
  const [titles = [], ...rows] = isWorkbook
    ? await (await import('read-excel-file/node')).readSheet(bytes)
    : parse<string[]>(bytes.toString('utf8')).data;
  if (!titles.includes('price_final')) throw invalid({ file: 'The first row must name the columns.' });
  // Cells become trimmed text whatever the reader returned, and a short row gets an empty string
  // for each column it lacks.
  return rows.map((cells) =>
    Object.fromEntries(titles.map((title, index) => [title, String(cells[index] ?? '').trim()])),
  );
}

/** The number in a cell, or `fallback` if the cell is empty. */
function amount(line: Line, column: string, fallback = 0): number {
  // An empty cell is falsy and takes the fallback, but the text "0" is not, so a written zero
  // stays zero.
  const value = line[column] ? Number(line[column]) : fallback;
  // Negated so that NaN fails as well: "many" becomes NaN and is refused like -1.
  if (!(value >= 0)) throw new Error(`${column} is not a number.`);
  return value;
}

/**
 * Starts from newVariant, so columns that the file lacks read as the same empty values that a new
 * variant has.
 */
function traitsIn(line: Line): Traits {
  const measure = (name: string) => ({ value: amount(line, `${name}_value`), unit: line[`${name}_unit`] ?? '' });
  return {
    ...newVariant,
    size: line.variant_size ?? '',
    color: line.variant_color ?? '',
    dimension: {
      length: amount(line, 'dimension_length'),
      width: amount(line, 'dimension_width'),
      height: amount(line, 'dimension_height'),
      unit: line.dimension_unit ?? '',
    },
    weight: measure('weight'),
    volume: measure('volume'),
    group_quantity: measure('group_quantity'),
    packaged: measure('packaged'),
    custom: Object.fromEntries(attributes.map((name) => [name, line[`custom_${name}`] ?? ''])),
  };
}

/**
 * Empty cells keep the given price. An empty price_initial takes the higher of the old initial and
 * the new final price: with an initial price of 20,000, a final price of 18,000 leaves it alone,
 * while 25,000 raises it to 25,000.
 */
function priceIn(line: Line, { cost, initial, final }: VariantPrice): VariantPrice {
  const wanted = roundMoney(amount(line, 'price_final', final));
  // A new variant falls back to 0 and so needs this cell, while an existing one falls back to its
  // own price.
  if (!wanted) throw new Error('price_final is required.');
  return {
    cost: roundMoney(amount(line, 'price_cost', cost)),
    initial: roundMoney(amount(line, 'price_initial', Math.max(initial, wanted))),
    final: wanted,
  };
}

type Place = Pick<MemberCall, 'data' | 'now' | 'standing' | 'user'> & { store: StoreRow };

/**
 * Returns plain values without saving them, so a row that fails a later check leaves no product
 * behind.
 */
function newProduct({ store, now }: Place, line: Line): Omit<ProductRow, 'id'> {
  if (!line.product_title) throw new Error('product_title is required.');
  // The id wins if both cells are filled.
  const wanted = line.category_id || line.category_name || '';
  const category = store.categories.find((value) => value === categoryValue(wanted));
  if (!category) throw new Error(`${store.name} does not sell the category “${wanted}”.`);
  // Used if the attributes cell is empty. The three prefixes and endings cover the three kinds of
  // columns, for example variant_size, weight_value and dimension_length.
  const isFilled = (name: string) => line[`variant_${name}`] || line[`${name}_value`] || line[`${name}_length`];
  return {
    home: store.id,
    title: line.product_title,
    category,
    image: null,
    price_type: line.price_type === 'fixed' ? 'fixed' : 'variable',
    has_expiry: false,
    has_barcode: false,
    warranty_days: 0,
    use_price_calculator: false,
    price_calculator: { initial: 0, final: 0 },
    attributes: attributes.filter((name) => (line.attributes ? line.attributes.includes(name) : isFilled(name))),
    created_at: now,
    archived_at: null,
    archive_reason: '',
  };
}

interface ImportBody {
  file: SentFile;
  duplicate_policy: 'skip' | 'update';
  dry_run: boolean;
}

/** Imports a file into a store, or into one of its products. Each row creates, updates or skips a variant, or fails. */
async function importFile(place: Place, { file, duplicate_policy, dry_run }: ImportBody, into?: ProductRow) {
  const { data, store, now, user, standing } = place;
  // A dry run removes these again.
  const createdProducts: ProductRow[] = [];
  const createdVariants: VariantRow[] = [];
  const counts = { updated: 0, skipped: 0 };
  const errors: ProductImportResult['errors'] = [];

  // Looks by id first, then by title. It asks for the products anew on each row, since an earlier
  // row may have created the one that this row belongs to.
  function findProduct(line: Line): ProductRow | undefined {
    const products = productsOf(data, store.id);
    const title = comparable(line.product_title ?? '');
    return (
      products.find(({ id }) => id === Number(line.product_id)) ??
      products.find((product) => comparable(product.title) === title)
    );
  }

  // The checks stand before the first insert, because nothing here undoes a half-saved row. Keep
  // new checks above that point.
  function importLine(line: Line): void {
    // An import into one product ignores the product_id and product_title cells.
    const known = into ?? findProduct(line);
    const product = known ?? newProduct(place, line);
    const traits = traitsIn(line);
    const title = `${product.title} ${shortTitle(product, traits)}`.trim();
    const missing = missingTrait(product, traits);
    if (missing) throw new Error(`${title}: the ${missing.replaceAll('_', ' ')} is missing.`);

    const existing =
      known && data.variants.where('product', known.id).find((row) => hasEqualAttributes(product, row, traits));
    // Returns before the prices are read, so a skipped row does not fail because of its price or
    // quantity.
    if (existing && duplicate_policy === 'skip') {
      counts.skipped += 1;
      return;
    }
    // An update starts from the prices of the variant, a new variant from zeros.
    const price = priceIn(line, (existing ?? newVariant).price);
    const quantity = amount(line, 'quantity');
    const threshold = amount(line, 'low_stock_count');
    const fault = priceFault(product, price);
    if (fault) throw new Error(`${title}: ${fault}`);
    if (!Number.isInteger(quantity)) throw new Error('quantity is not a whole number.');

    if (existing) {
      // A row that repeats the current price passes without the right to set prices, so a user
      // without it can still import other changes.
      if (!isDeepEqual(price, existing.price) && !setsPrices(data, standing, existing)) {
        throw new Error(`${title}: a new price needs a manager’s approval.`);
      }
      // Counted before the return, so a dry run reports the same number. It must not write here:
      // the clean-up at the end removes created rows but cannot bring back an old price.
      counts.updated += 1;
      if (dry_run) return;
      data.variants.update(existing.id, { price });
      const shelf = shelfOf(data, store.id, existing.id);
      // An empty or zero cell keeps the old threshold.
      if (shelf && threshold) shelf.low_stock_threshold = threshold;
      return;
    }

    const savedProduct = known ?? data.products.insert(product);
    if (!known) createdProducts.push(savedProduct);
    const variant = addVariant(data, savedProduct, { ...traits, price });
    createdVariants.push(variant);
    keepOnShelf(data, store.id, variant.id, threshold);
    // A variant without a quantity gets its place on the shelf but no stock movement.
    if (!quantity) return;
    const occasion = { store: store.id, variant: variant.id, user: user.id, created_at: now };
    // The reason has to stay "opening_stock": isUnused accepts no other movement, and
    // removeForGood would otherwise refuse to clear up after a dry run.
    const receipt = { source_type: 'opening_stock', cost_price: price.cost } as const;
    receive(data, { ...occasion, reason_code: 'opening_stock' }, quantity, receipt);
  }

  const lines = await readLines(file);
  // Numbers the rows before it drops the blank ones, so messages keep the row of the file: with a
  // blank fourth row of data, the fifth has index 4 and is reported as row 6.
  const filled = [...lines.entries()].filter(([, line]) => Object.values(line).some(Boolean));
  for (const [index, line] of filled) {
    try {
      importLine(line);
    } catch (error) {
      // Spreadsheets count from 1, and their first row names the columns.
      errors.push({ row_index: index + 2, message: (error as Error).message });
    }
  }
  // Variants go first, along with their movements, batches and shelves, then the products that
  // held them. The arrays keep their entries, so the counts below still hold.
  if (dry_run) {
    removeForGood(data, createdVariants);
    for (const { id } of createdProducts) data.products.remove(id);
  }
  // Skipped rows count neither as succeeded nor as failed. An import never changes a product that
  // exists, hence the fixed zero for updated products.
  return {
    processed_rows: filled.length,
    succeeded_rows: createdVariants.length + counts.updated,
    failed_rows: errors.length,
    skipped_rows: counts.skipped,
    created_products: createdProducts.length,
    updated_products: 0,
    created_variants: createdVariants.length,
    updated_variants: counts.updated,
    errors,
  } satisfies ProductImportResult;
}

/**
 * The fields that both uploads share. The one for a whole store also accepts store_id, but
 * importFile takes its store from the call.
 */
const importForm = {
  file: part.file,
  duplicate_policy: z.enum(['skip', 'update']),
  dry_run: part.flag,
};

/**
 * Just the line of column names, in the order of the array.
 */
function template(name: string, columns: string[]): Response {
  return new Response(`${columns.join(',')}\n`, {
    headers: { 'Content-Type': 'text/csv; charset=utf-8', 'Content-Disposition': `attachment; filename="${name}"` },
  });
}

export const importRoutes = [
  post(
    '/stores/:storeId/products/import/',
    { access: 'product.create', body: form({ ...importForm, store_id: part.number }) },
    (call) => importFile(call, call.body),
  ),

  post('/products/:productId/variants/import/', { access: 'product.create', body: form(importForm) }, (call) =>
    importFile(call, call.body, call.product),
  ),

  get('/stores/:storeId/products/import-template/', { access: 'product.view' }, () =>
    template('product-variants-import-template.csv', [...productColumns, ...variantColumns]),
  ),

  get('/products/:productId/variants/import-template/', { access: 'product.view' }, () =>
    template('variants-import-template.csv', variantColumns),
  ),
];
