import { z } from 'zod';
import { isSame } from '@/core/formats/lists';
import type { ProductImportResult } from '@/records/product';
import type { VariantPrice } from '@/records/variant';
import { form, part, type SentFile } from '../core/body';
import { cents } from '../core/money';
import { invalid } from '../core/refusal';
import { get, type MemberCall, post } from '../core/route';
import { keepOnShelf, receive } from '../inventory/booking';
import { shelfOf, stockOf } from '../inventory/stock';
import { categoryValue } from '../stores/categories';
import type { StoreRow } from '../stores/rows';
import { addVariant, newVariant, priceFault } from './add';
import { readWritten } from './read-written';
import { productsOf, setsPrices } from './records';
import { attributes, type ProductRow, type VariantRow } from './rows';
import { hasSemicolons, readCsv, readXlsx } from './spreadsheet';
import { areTwins, comparable, missingTrait, shortTitle } from './titles';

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
const productColumns = ['product_id', 'product_title', 'category_id', 'category_name', 'attributes', 'price_type'];

/** The cells by their columns, and the sign that groups thousands in them. */
type Line = { [column: string]: string; thousands: string };
/** `line` is null if a row has more cells than there are columns. */
type NumberedLine = { row: number; line: Line | null };
type Place = Pick<MemberCall, 'data' | 'now' | 'standing' | 'user'> & { store: StoreRow };

async function readLines(file: SentFile): Promise<NumberedLine[]> {
  const bytes = Buffer.from(await file.arrayBuffer());
  const isWorkbook = bytes.toString('latin1', 0, 2) === 'PK';
  const text = isWorkbook ? '' : bytes.toString('utf8');
  const [titles = [], ...rows] = isWorkbook ? readXlsx(bytes) : readCsv(text);
  if (!titles.includes('price_final')) throw invalid({ file: 'The first row must name the columns.' });
  const thousands = hasSemicolons(text) ? '.' : ',';
  const toLine = (cells: string[]): Line => ({
    ...Object.fromEntries(titles.map((title, index) => [title.trim(), (cells[index] ?? '').trim()])),
    thousands,
  });
  // Counted as a spreadsheet counts, with the names of the columns in row 1.
  return rows.flatMap((cells, index) =>
    cells.some((cell) => cell.trim())
      ? [{ row: index + 2, line: cells.length > titles.length ? null : toLine(cells) }]
      : [],
  );
}

/** The number in a cell. An empty cell keeps the old value. */
function amount(line: Line, column: string, before = 0): number {
  const text = line[column];
  if (!text) return before;
  const value = Number(readWritten(text, line.thousands));
  if (!Number.isFinite(value)) throw new Error(`${column} is not a number.`);
  if (value < 0) throw new Error(`${column} cannot be negative.`);
  return value;
}

/** Like `amount`, for whole numbers. */
function pieces(line: Line, column: string): number {
  const value = amount(line, column);
  if (!Number.isInteger(value)) throw new Error(`${column} is not a whole number.`);
  return value;
}

type VariantValues = Omit<VariantRow, 'id' | 'product' | 'position'>;

/** The variant in a line. Empty cells keep the old values. */
function variantValues(line: Line, before: VariantValues = newVariant): VariantValues {
  const measure = (name: 'weight' | 'volume' | 'group_quantity' | 'packaged') => ({
    value: amount(line, `${name}_value`, Number(before[name].value)),
    unit: line[`${name}_unit`] || before[name].unit,
  });
  const side = (name: 'length' | 'width' | 'height') =>
    amount(line, `dimension_${name}`, Number(before.dimension[name]));
  const customs = attributes.flatMap((name) => (line[`custom_${name}`] ? [[name, line[`custom_${name}`]]] : []));
  return {
    ...before,
    size: line.variant_size || before.size,
    color: line.variant_color || before.color,
    dimension: {
      length: side('length'),
      width: side('width'),
      height: side('height'),
      unit: line.dimension_unit || before.dimension.unit,
    },
    weight: measure('weight'),
    volume: measure('volume'),
    group_quantity: measure('group_quantity'),
    packaged: measure('packaged'),
    custom: { ...before.custom, ...Object.fromEntries(customs) },
    price: priceIn(line, before.price),
  };
}

function priceIn(line: Line, { cost, initial }: VariantPrice): VariantPrice {
  const price = (name: string, before?: number) => cents(amount(line, `price_${name}`, before));
  const final = price('final');
  if (!final) throw new Error('price_final is required.');
  return { cost: price('cost', cost), initial: price('initial', Math.max(initial, final)), final };
}

function productValues(line: Line, siblings: Line[], { store, now }: Place): Omit<ProductRow, 'id'> {
  const title = line.product_title;
  if (!title) throw new Error('product_title is required.');
  const wanted = line.category_id || line.category_name || '';
  const category = store.categories.find((value) => value === categoryValue(wanted));
  if (!category) throw new Error(`${store.name} does not sell the category “${wanted}”.`);
  return {
    home: store.id,
    title,
    category,
    image: null,
    price_type: line.price_type === 'fixed' ? 'fixed' : 'variable',
    has_expiry: false,
    has_barcode: false,
    warranty_days: 0,
    use_price_calculator: false,
    price_calculator: { initial: 0, final: 0 },
    attributes: line.attributes
      ? line.attributes.split(/[;|,]\s*/).flatMap((known) => attributes.find((name) => name === known) ?? [])
      : attributesIn(siblings),
    created_at: now,
    archived_at: null,
    archive_reason: '',
  };
}

/** Without a column for them, the filled columns say what tells the variants of a new product apart. */
const attributesIn = (lines: Line[]) =>
  attributes.filter((name) =>
    lines.some((line) => line[`variant_${name}`] || Number(line[`${name}_value`]) || Number(line[`${name}_length`])),
  );

/** A product that lines of the file are about: one that the store has, or a new one. */
interface Target {
  product: Omit<ProductRow, 'id'>;
  known?: ProductRow;
  variants: VariantValues[];
}

/** A line that will be saved. */
interface Step {
  target: Target;
  line: Line;
  twin?: VariantRow;
  /** The existing variant, if so far only other stores sell it. */
  elsewhere?: VariantRow;
  quantity: number;
  threshold: number;
}

/** Says which part of a line an import ignores for an existing variant. */
function ignoredPart({ data, store }: Place, line: Line, quantity: number, twin: VariantRow): string | undefined {
  if (twin.archived_at) return 'stays in the archives, without stock from this file. Restore it, then count it.';
  if (!line.quantity || quantity === stockOf(data, store.id, twin.id).on_hand) return undefined;
  return 'keeps its stock, whatever the file says. Count it with “Adjust Stock” on its page.';
}

/** True if other stores sell the variant, but this one never had it. */
const isOnlyElsewhere = ({ data, store }: Place, variant: VariantRow) =>
  !variant.archived_at && !shelfOf(data, store.id, variant.id);

/** Checks every line against the store and the earlier lines. Saves nothing. */
function plan(place: Place, lines: NumberedLine[], update: boolean, into?: ProductRow) {
  const { data, standing, store } = place;
  const products = productsOf(data, store.id);
  const targets = new Map<string, Target>();
  const steps: Step[] = [];
  const result: ProductImportResult = {
    processed_rows: lines.length,
    succeeded_rows: 0,
    failed_rows: 0,
    skipped_rows: 0,
    created_products: 0,
    updated_products: 0,
    created_variants: 0,
    updated_variants: 0,
    errors: [],
  };

  const titleIn = (line: Line) => comparable(line.product_title ?? '');
  const linesOf = (title: string) => lines.flatMap(({ line }) => (line && titleIn(line) === title ? [line] : []));

  function findProduct(line: Line): ProductRow | undefined {
    const title = titleIn(line);
    const numbered = products.find((row) => row.id === Number(line.product_id));
    if (numbered && title && comparable(numbered.title) !== title) {
      throw new Error(`Product ${numbered.id} is called “${numbered.title}”.`);
    }
    return numbered ?? products.find((row) => comparable(row.title) === title);
  }

  function targetOf(line: Line): Target {
    const known = into ?? findProduct(line);
    const key = known ? String(known.id) : titleIn(line);
    const earlier = targets.get(key);
    if (earlier) return earlier;
    const variants = known
      ? data.variants.where('product', known.id).filter((row) => !isOnlyElsewhere(place, row))
      : [];
    const product = known ?? productValues(line, linesOf(key), place);
    const target = { product, known, variants };
    targets.set(key, target);
    return target;
  }

  const variantLike = ({ known }: Target, described: VariantValues) =>
    known && data.variants.where('product', known.id).find((row) => areTwins(known, row, described));

  for (const { row, line } of lines) {
    try {
      if (!line) throw new Error('There are more cells than columns. A number with a comma has to stand in quotes.');
      const described = variantValues(line);
      const amounts = { quantity: pieces(line, 'quantity'), threshold: pieces(line, 'low_stock_count') };
      const target = targetOf(line);
      const missing = missingTrait(target.product, described);
      if (missing) throw new Error(`${target.product.title}: the ${missing.replaceAll('_', ' ')} is missing.`);
      const named = shortTitle(target.product, described);
      const twin = target.variants.find((row) => areTwins(target.product, row, described));
      const title = `${target.product.title} ${named}`.trim();
      if (twin && !(update && 'id' in twin)) {
        result.skipped_rows += 1;
        const known = twin.archived_at ? 'in the archives' : 'in the store already';
        const place = 'id' in twin ? known : 'in an earlier row';
        result.errors.push({ row_index: row, message: `Skipped: ${title} is ${place}.` });
        continue;
      }
      const known = twin as VariantRow | undefined;
      const elsewhere = known ? undefined : variantLike(target, described);
      const price = priceIn(line, (known ?? elsewhere ?? newVariant).price);
      const fault = priceFault(target.product, price);
      if (fault) throw new Error(`${title}: ${fault}`);
      if (known && !setsPrices(data, standing, known) && !isSame(price, known.price)) {
        throw new Error(`${title}: a new price needs a manager’s approval.`);
      }
      if (!twin) target.variants.push(described);
      const ignored = known
        ? ignoredPart(place, line, amounts.quantity, known)
        : elsewhere && !isSame(price, elsewhere.price) && 'keeps the price that it has in other stores.';
      if (ignored) result.errors.push({ row_index: row, message: `${title} ${ignored}` });
      steps.push({ target, line, twin: known, elsewhere, ...amounts });
      result[twin ? 'updated_variants' : 'created_variants'] += 1;
      result.succeeded_rows += 1;
    } catch (error) {
      result.failed_rows += 1;
      result.errors.push({ row_index: row, message: (error as Error).message });
    }
  }
  result.created_products = new Set(steps.flatMap(({ target }) => (target.known ? [] : [target]))).size;
  return { steps, result };
}

function saveSteps({ data, store, now, user }: Place, steps: Step[]): void {
  for (const { target, line, twin, elsewhere, quantity, threshold } of steps) {
    const values = variantValues(line, twin);
    if (twin) {
      // The attributes by which the variant was found keep the store's spelling.
      const found = Object.fromEntries(target.product.attributes.map((name) => [name, twin[name]]));
      data.variants.update(twin.id, { ...values, ...found });
      const shelf = shelfOf(data, store.id, twin.id);
      if (shelf && line.low_stock_count) shelf.low_stock_threshold = threshold;
      continue;
    }
    target.known ??= data.products.insert(target.product);
    const variant = elsewhere ?? addVariant(data, target.known, values);
    const occasion = { store: store.id, variant: variant.id, user: user.id, created_at: now };
    keepOnShelf(data, store.id, variant.id, threshold);
    if (!quantity) continue;
    receive(data, { ...occasion, reason_code: 'opening_stock' }, quantity, {
      source_type: 'opening_stock',
      cost_price: variant.price.cost,
    });
  }
}

const importForm = {
  file: part.file,
  duplicate_policy: z.enum(['skip', 'update']),
  dry_run: part.flag,
};

async function run(
  place: Place,
  body: { file: SentFile; duplicate_policy: string; dry_run: boolean },
  into?: ProductRow,
) {
  const { steps, result } = plan(place, await readLines(body.file), body.duplicate_policy === 'update', into);
  if (!body.dry_run) saveSteps(place, steps);
  return result;
}

function template(name: string, columns: string[]): Response {
  return new Response(`${columns.join(',')}\n`, {
    headers: { 'Content-Type': 'text/csv; charset=utf-8', 'Content-Disposition': `attachment; filename="${name}"` },
  });
}

export const importRoutes = [
  post(
    '/stores/:storeId/products/import/',
    { access: 'product.create', body: form({ ...importForm, store_id: part.number }) },
    (call) => run(call, call.body),
  ),

  post('/products/:productId/variants/import/', { access: 'product.create', body: form(importForm) }, (call) =>
    run(call, call.body, call.product),
  ),

  get('/stores/:storeId/products/import-template/', { access: 'product.view' }, () =>
    template('product-variants-import-template.csv', [...productColumns, ...variantColumns]),
  ),

  get('/products/:productId/variants/import-template/', { access: 'product.view' }, () =>
    template('variants-import-template.csv', variantColumns),
  ),
];
