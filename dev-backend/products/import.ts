import { z } from 'zod';
import type { ProductAttribute, ProductImportResult } from '@/records/product';
import { form, part, type SentFile } from '../core/body';
import { invalid } from '../core/refusal';
import { get, type MemberCall, post } from '../core/route';
import { keepOnShelf, receive } from '../inventory/booking';
import { categoryLabel } from '../stores/categories';
import type { StoreRow } from '../stores/rows';
import { addVariant, newVariant } from './add';
import { attributes, type ProductRow, type VariantRow } from './rows';
import { readCsv, readXlsx } from './spreadsheet';
import { shortTitle } from './titles';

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

type Line = Record<string, string>;
type NumberedLine = { row: number; line: Line };
type Place = Pick<MemberCall, 'data' | 'now' | 'user'> & { store: StoreRow };

async function readLines(file: SentFile): Promise<NumberedLine[]> {
  const bytes = Buffer.from(await file.arrayBuffer());
  const isWorkbook = bytes.toString('latin1', 0, 2) === 'PK';
  const [titles = [], ...rows] = isWorkbook ? readXlsx(bytes) : readCsv(bytes.toString('utf8'));
  if (!titles.includes('price_final')) throw invalid({ file: 'The first row must name the columns.' });
  const toLine = (cells: string[]): Line =>
    Object.fromEntries(titles.map((title, index) => [title.trim(), (cells[index] ?? '').trim()]));
  // Counted as a spreadsheet counts, with the names of the columns in row 1.
  return rows
    .map((cells, index) => ({ row: index + 2, line: toLine(cells) }))
    .filter(({ line }) => Object.values(line).some(Boolean));
}

function amount(line: Line, column: string): number {
  const value = Number(line[column] || 0);
  if (!Number.isFinite(value)) throw new Error(`${column} is not a number.`);
  if (value < 0) throw new Error(`${column} cannot be negative.`);
  return value;
}

function variantValues(line: Line): Partial<VariantRow> {
  const measure = (name: string) => ({ value: amount(line, `${name}_value`), unit: line[`${name}_unit`] ?? '' });
  const final = amount(line, 'price_final');
  if (!final) throw new Error('price_final is required.');
  return {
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
    custom: Object.fromEntries(
      attributes.flatMap((name) => (line[`custom_${name}`] ? [[name, line[`custom_${name}`]]] : [])),
    ),
    price: { cost: amount(line, 'price_cost'), initial: amount(line, 'price_initial') || final, final },
  };
}

function productValues(line: Line, { store, now }: Place): Omit<ProductRow, 'id'> {
  const title = line.product_title;
  if (!title) throw new Error('product_title is required.');
  const wanted = line.category_id || line.category_name || '';
  const category = store.categories.find((value) => [value, categoryLabel(value)].includes(wanted));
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
    attributes: (line.attributes ?? '')
      .split(/[;|,]\s*/)
      .filter((name): name is ProductAttribute => attributes.includes(name as ProductAttribute)),
    created_at: now,
    archived_at: null,
    archive_reason: '',
  };
}

/** Without a column for them, the filled columns say what tells the variants of a new product apart. */
const attributesIn = ({ attributes: known }: Pick<ProductRow, 'attributes'>, line: Line) =>
  attributes.filter(
    (name) =>
      known.includes(name) ||
      line[`variant_${name}`] ||
      Number(line[`${name}_value`]) ||
      Number(line[`${name}_length`]),
  );

/** A product that lines of the file are about: one that the store has, or a new one. */
interface Target {
  product: Omit<ProductRow, 'id'>;
  known?: ProductRow;
  variants: Omit<VariantRow, 'id' | 'product' | 'position'>[];
}

/** One line as it is to be carried out. */
interface Step {
  target: Target;
  values: Partial<VariantRow>;
  twin?: VariantRow;
  quantity: number;
  threshold: number;
}

/** Reads every line against what the store has and what earlier lines add; changes nothing. */
function plan(place: Place, lines: NumberedLine[], update: boolean, into?: ProductRow) {
  const { data, store } = place;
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

  function targetOf(line: Line): Target {
    const title = (line.product_title ?? '').toLowerCase();
    const known =
      into ??
      data.products
        .where('home', store.id)
        .find((row) => !row.archived_at && (row.id === Number(line.product_id) || row.title.toLowerCase() === title));
    const key = known ? String(known.id) : title;
    const earlier = targets.get(key);
    if (earlier) return earlier;
    const variants = known ? [...data.variants.where('product', known.id)] : [];
    const target = { product: known ?? productValues(line, place), known, variants };
    targets.set(key, target);
    if (!known) result.created_products += 1;
    return target;
  }

  for (const { row, line } of lines) {
    try {
      const values = variantValues(line);
      const amounts = { quantity: amount(line, 'quantity'), threshold: amount(line, 'low_stock_count') };
      const target = targetOf(line);
      if (!target.known && !line.attributes) target.product.attributes = attributesIn(target.product, line);
      const variant = { ...newVariant, ...values };
      const named = shortTitle(target.product, variant);
      const twin = target.variants.find((row) => shortTitle(target.product, row) === named);
      if (twin && !(update && 'id' in twin)) {
        result.skipped_rows += 1;
        continue;
      }
      if (!twin) target.variants.push(variant);
      steps.push({ target, values, twin: twin as VariantRow | undefined, ...amounts });
      result[twin ? 'updated_variants' : 'created_variants'] += 1;
      result.succeeded_rows += 1;
    } catch (error) {
      result.failed_rows += 1;
      result.errors.push({ row_index: row, message: (error as Error).message });
    }
  }
  return { steps, result };
}

function carryOut({ data, store, now, user }: Place, steps: Step[]): void {
  for (const { target, values, twin, quantity, threshold } of steps) {
    if (twin) {
      data.variants.update(twin.id, values);
      continue;
    }
    target.known ??= data.products.insert(target.product);
    const variant = addVariant(data, target.known, values);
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
  if (!body.dry_run) carryOut(place, steps);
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
