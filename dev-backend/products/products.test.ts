/** @jest-environment node */
import type { ProductDetails } from '@/records/product';
import { createBackend } from '../backend';
import { multipart, signedIn } from '../testing';

/**
 * One backend serves all tests. The reset before each brings back the seeded rows, so tests may
 * change data directly and rely on fixed ids such as 20001.
 */
const backend = createBackend();
beforeEach(() => backend.reset());

/**
 * Store 101 is where most tests work. Store 102 is the Annex, which the tests use as the second
 * store of the same business.
 */
const store = 101;
const products = `/stores/${store}/products/`;
/**
 * Measures travel as JSON text, because a multipart form carries text and files.
 */
const noMeasure = JSON.stringify({ value: 0, unit: '' });

/**
 * Two attributes, so each variant of the hat needs both a size and a colour.
 */
const productForm = multipart({
  title: 'Straw hat',
  category: 'bags',
  price_type: 'variable',
  has_expiry: 'false',
  has_barcode: 'true',
  use_price_calculator: 'false',
  price_calculator: JSON.stringify({ initial: 0, final: 0 }),
  id: '0',
  store: String(store),
  attributes: ['size', 'color'],
});

/**
 * The default prices pass priceFault: cost 1,000, final 1,500, initial 2,000. A test names just
 * the fields it cares about, and these win because they are spread last.
 */
const variantForm = (changes: Record<string, string> = {}) =>
  multipart({
    id: '0',
    title: '',
    condition: 'new',
    size: 'md',
    color: 'Navy',
    dimension: JSON.stringify({ length: 0, width: 0, height: 0, unit: '' }),
    weight: noMeasure,
    volume: noMeasure,
    group_quantity: noMeasure,
    packaged: noMeasure,
    custom: '{}',
    price: JSON.stringify({ cost: 1_000, initial: 2_000, final: 1_500 }),
    quantity: '5',
    low_stock_count: '2',
    low_threshold: '0',
    barcode: '',
    attributes: ['size', 'color'],
    ...changes,
  });

test('a product is created, changed, archived and restored', async () => {
  const manager = signedIn(backend, 'manager', 11);
  const read = async (path: string) => (await manager.call('GET', path)).body;
  const { id } = (await manager.call('POST', products, productForm)).body;
  const variants = `/products/${id}/variants/`;
  // A fresh key for each call keeps one request from being taken for a repeat of another.
  const add = (values: Record<string, string>) =>
    manager.call('POST', variants, variantForm(values), { 'Idempotency-Key': crypto.randomUUID() });

  // The hat is told apart by colour, so an empty one has to be refused under the name of that
  // field.
  expect((await add({ color: '' })).body).toHaveProperty('color');
  // Final 8 is below cost 9.
  expect((await add({ price: '{"cost":9,"initial":9,"final":8}' })).status).toBe(400);
  const navy = (await add({ barcode: '111' })).body;
  // The threshold of 2 comes from low_stock_count, as the form sends low_threshold as 0.
  expect(navy).toMatchObject({ title: 'Straw hat M, Navy', quantity: 5, can_delete: true, low_threshold: 2 });
  // Red would be a new variant, so the barcode alone is what stands in the way.
  expect((await add({ color: 'Red', barcode: '111' })).body).toHaveProperty('barcode');
  const red = (await add({ color: 'Red' })).body;
  // Only a fresh copy may equal its original.
  const copy = (await manager.call('POST', `${variants}${navy.id}/duplicate/`)).body;
  // Resolves to the status, so that the three attempts below can be compared in one line.
  const change = async (color: string) =>
    (await manager.call('PATCH', `${variants}${copy.id}/`, multipart({ size: 'md', color }))).status;
  // Navy equals the original, but the copy had that colour before the edit. "red" clashes with Red
  // in spite of the small letter, and Green is free.
  expect([await change('Navy'), await change('red'), await change('Green')]).toEqual([200, 400, 200]);
  // The copy never had stock, so it may go for good. Red and Navy remain for the steps below.
  expect((await manager.call('POST', `${variants}${copy.id}/hard-delete/`)).status).toBe(204);
  await manager.call('POST', `${variants}reorder/`, { variant_ids: [red.id, navy.id] });
  expect((await read('/variants/lookup/111/')).id).toBe(navy.id);

  const details = (): Promise<ProductDetails> => read(`${products}${id}/details/`);
  // Both variants opened with 5 pieces, which makes 10. Opening stock alone does not keep a
  // product from being deleted.
  expect(await details()).toMatchObject({
    units_available: 10,
    variants: [{ id: red.id }, { id: navy.id }],
    can_delete: true,
  });
  // With the colour gone from the attributes, the first variant must lose its own colour and be
  // called just M.
  await manager.call('PATCH', `${products}${id}/`, multipart({ attributes: ['size'] }));
  expect((await details()).variants[0]).toMatchObject({ color: '', short_title: 'M' });

  // Red is archived on its own before the product is, which matters for the restoring below.
  await manager.call('DELETE', `${variants}${red.id}/`);
  await manager.call('DELETE', `${products}${id}/`);
  const listed = (await read(`${products}?limit=500`)).results.map((row: { id: number }) => row.id);
  expect(listed).not.toContain(id);
  expect((await read(`${products}archives/`))[0]).toMatchObject({ id, variants_count: 2 });
  // Tells whether the archives of the Annex show the hat.
  const ofAnnex = async () =>
    (await read('/stores/102/products/archives/')).some((row: { id: number }) => row.id === id);
  expect(await ofAnnex()).toBe(false);
  // A shelf row is what ties a variant to a store. Inserting one directly makes the Annex a seller
  // of the hat without a transfer, which would add movements and rule out the deletion below.
  backend.data.shelves.insert({ store: 102, variant: navy.id, low_stock_threshold: 0, backorder_allowed: false });
  expect(await ofAnnex()).toBe(true);
  // Red can't come back while its product is archived, so the first try fails and the one after
  // restoring the product succeeds.
  const restoreRed = () => manager.call('POST', `/stores/${store}/variants/${red.id}/restore/`);
  expect((await restoreRed()).status).toBe(400);
  await manager.call('POST', `${products}${id}/restore/`);
  expect((await restoreRed()).status).toBe(204);

  expect((await manager.call('POST', `${products}${id}/hard-delete/`)).status).toBe(204);
  // The seeded dress has a history beyond its opening stock, unlike the hat, so it can only be
  // archived.
  expect((await manager.call('POST', `${products}20001/hard-delete/`)).status).toBe(400);
  expect(backend.findMistakes()).toEqual([]);
});

test('new prices wait for a manager unless their user may set prices', async () => {
  const { data } = backend;
  const storekeeper = signedIn(backend, 'storekeeper', 11);
  // A product at home in the Annex, store 102, which is also the store named in the notification
  // below.
  const product = data.products.find((row) => row.home === 102);
  const [variant] = data.variants.where('product', product?.id ?? 0);
  // Valid prices, since 1 is below 2 and 2 below 3, so nothing but the missing right can hold them
  // back.
  const price = { cost: 1, initial: 3, final: 2 };
  const path = `/products/${product?.id}/variants/${variant?.id}/price/`;
  const reply = await storekeeper.call('POST', path, { price });
  expect(reply.body.price_update_status).toBe('pending_approval');
  expect(variant?.price).not.toEqual(price);
  const told = data.notifications.filter(({ type }) => type === 'price.updated');
  // Names the receivers by the part of their address before the @ sign. The storekeeper, who
  // asked, is not among them.
  expect(told.map(({ user }) => data.users.get(user)?.email.split('@')[0]).sort()).toEqual([
    'copartner',
    'investor',
    'manager',
    'owner',
    'partner',
  ]);
  // The current prices come from the seed, so the pattern accepts any amount after "now" and fixes
  // just the wanted ones.
  expect(told[0]).toMatchObject({
    body: expect.stringMatching(/ asks for: cost price ₦1, now ₦[\d,]+; .*final price ₦2, now ₦[\d,]+\.$/),
    payload: { params: { variantId: String(variant?.id), storeId: '102' } },
  });
  // The same request from a manager takes effect at once.
  await signedIn(backend, 'manager', 11).call('POST', path, { price });
  expect(variant?.price).toEqual(price);
});

/** Reads a spreadsheet into the store: `as` its manager, tried out or for real. */
async function readIn(lines: string[], options: { duplicate_policy?: string; dry_run?: string } = {}) {
  // The first line names the columns, so lines[1] is row 2 in the messages.
  const file = new File([lines.join('\n')], 'stock.csv', { type: 'text/csv' });
  // The options come last and replace the defaults. Flags are text here, as in a real form.
  const body = { file, store_id: String(store), duplicate_policy: 'skip', dry_run: 'false', ...options };
  return (await signedIn(backend, 'manager', 11).call('POST', `${products}import/`, multipart(body))).body;
}

test('a dry run of an import saves nothing', async () => {
  // Quotes keep the comma inside the title. The blank line is there to show that it is not counted
  // but still takes up a row number.
  const lines = [
    'product_title,category_name,attributes,variant_color,price_cost,price_final,quantity',
    '"Sun hat, wide",Bags,color,Red,500,900,4',
    '"Sun hat, wide",Bags,color,Blue,500,900,6',
    '"Sun hat, wide",Bags,color,Blue,500,900,6',
    '',
    'Milk,Groceries,,,100,200,1',
    'Ankara maxi dress,Women’s clothing,size,,1,,',
    "Wrapper,women's CLOTHING,color,Red,1,2,",
  ];
  const count = backend.data.products.all().length;
  const trial = await readIn(lines, { dry_run: 'true' });
  // Six rows are filled. Red, the first Blue and the wrapper succeed, the second Blue is skipped,
  // and the milk and the dress without a size fail. The hat and the wrapper are the two new
  // products.
  expect(trial).toMatchObject({ processed_rows: 6, succeeded_rows: 3, skipped_rows: 1, created_products: 2 });
  expect(trial.errors.map((error: { row_index: number }) => error.row_index)).toEqual([4, 6, 7]);
  expect(trial.errors[0].message).toBe('Skipped: Sun hat, wide Blue is in an earlier row.');
  // The trial has to leave as many products as it found.
  expect(backend.data.products.all()).toHaveLength(count);
  // The same file imported in earnest has to give the same result, which also shows that the trial
  // left nothing to clash with.
  expect(await readIn(lines)).toEqual(trial);
  const listed = (await signedIn(backend, 'manager', 11).call('GET', products)).body.results;
  const hat = listed.find(({ title }: ProductDetails) => title.startsWith('Sun hat'));
  // Two colours with 4 and 6 pieces. The repeated Blue row must not add another 6.
  expect(hat).toMatchObject({ title: 'Sun hat, wide', variants_count: 2, units_available: 10 });
  // All three hat rows and the wrapper now match existing variants.
  expect(await readIn(lines)).toMatchObject({ succeeded_rows: 0, skipped_rows: 4 });
  expect(backend.findMistakes()).toEqual([]);
});

test('an import refuses ambiguous rows and says why', async () => {
  const { errors, created_products, created_variants } = await readIn([
    'product_id,product_title,category_name,variant_size,price_final,quantity',
    ',Kettle,Kitchenware,,1,500,40',
    '20001,Somebody else’s,Bags,,5,1',
    ',Ankara maxi dress,,,5,1',
    ',Apron,Kitchenware,,1000,1',
    ',Apron,Kitchenware,md,"1,500.005","1,200"',
    ',Apron,Kitchenware,lg,many,1',
    ',Apron,Kitchenware,xlg,1500,2.5',
  ]);
  expect(errors.map(({ row_index, message }: Record<string, string>) => `${row_index} ${message}`)).toEqual([
    '2 There are more cells than columns. A number with a comma has to stand in quotes.',
    '3 Product 20001 is called “Ankara maxi dress”.',
    '4 Ankara maxi dress: the size is missing.',
    '5 Apron: the size is missing.',
    '7 price_final is not a number.',
    '8 quantity is not a whole number.',
  ]);
  expect([created_products, created_variants]).toEqual([1, 1]);
  const apron = backend.data.products.find(({ title }) => title === 'Apron');
  const [made] = backend.data.variants.where('product', apron?.id ?? 0);
  expect(made).toMatchObject({ size: 'md', price: { cost: 0, initial: 1500.01, final: 1500.01 } });
  expect(backend.data.movements.where('variant', made?.id ?? 0)).toEqual([expect.objectContaining({ on_hand: 1200 })]);
});

test('an import reads files with decimal commas', async () => {
  const lines = [
    'product_title;category_name;variant_size;weight_value;price_cost;price_final;quantity',
    '"Clogs; wooden";Shoes;38,5;;1.250;2.499,50;1.200',
  ];
  expect(await readIn(lines)).toMatchObject({ created_variants: 1, errors: [] });
  const clogs = backend.data.products.find(({ title }) => title === 'Clogs; wooden');
  const [made] = backend.data.variants.where('product', clogs?.id ?? 0);
  expect(made?.price).toMatchObject({ cost: 1250, final: 2499.5 });
  expect(backend.data.movements.where('variant', made?.id ?? 0)).toEqual([expect.objectContaining({ on_hand: 1200 })]);
});

test('an import with updates changes only the filled cells of a match', async () => {
  const [small] = backend.data.variants.where('product', 20_001);
  // A copy, because the import changes the row itself.
  const before = structuredClone(small);
  // The threshold belongs to a shelf, not to the variant, so the right store has to be picked.
  const shelf = backend.data.shelves.where('variant', small?.id ?? 0).find((row) => row.store === store);
  // The order matters: the first pass sets 30, and the second shows that an empty cell leaves it
  // there.
  for (const threshold of ['30', '']) {
    const lines = ['product_title,variant_size,price_final,low_stock_count', `Ankara maxi dress,sm,18000,${threshold}`];
    expect(await readIn(lines, { duplicate_policy: 'update' })).toMatchObject({ updated_variants: 1, errors: [] });
    expect(shelf?.low_stock_threshold).toBe(30);
  }
  // The cost and the initial price had empty cells and must stay as they were.
  expect(small).toEqual({ ...before, price: { ...before?.price, final: 18_000 } });
});

test('an import matches names in any case and spacing', async () => {
  const { products: known, variants } = backend.data;
  const before = [known.all().length, variants.all().length];
  // The second variant of the dress is the "md" one.
  const [, medium] = variants.where('product', 20_001);
  // Small letters, two spaces in the title and "m" for "md": each has to be recognised, or the
  // import would create a second dress or a second size.
  const lines = ['product_title,category_name,variant_size,price_final', 'ankara  maxi dress,Women’s clothing,m,18000'];
  expect(await readIn(lines)).toMatchObject({ skipped_rows: 1, created_products: 0, created_variants: 0 });
  expect(await readIn(lines, { duplicate_policy: 'update' })).toMatchObject({ updated_variants: 1, errors: [] });
  expect(medium).toMatchObject({ size: 'md', price: { final: 18_000 } });
  // Neither run may add a product or a variant.
  expect([known.all().length, variants.all().length]).toEqual(before);
});

test('an import does not change the stock of existing variants, and says so', async () => {
  const { data } = backend;
  const [small, medium] = data.variants.where('product', 20_001);
  const there = data.movements.where('variant', small?.id ?? 0).filter((one) => one.store === store);
  // The stock of a store is the sum of its movements.
  const onHand = there.reduce((sum, { on_hand }) => sum + on_hand, 0);
  data.variants.update(medium?.id ?? 0, { archived_at: '2026-01-01T00:00:00Z' });
  const lines = [
    'product_title,variant_size,price_final,quantity',
    `Ankara maxi dress,sm,18000,${onHand + 1}`,
    `Ankara maxi dress,sm,18000,${onHand}`,
    'Ankara maxi dress,sm,18000,',
    'Ankara maxi dress,md,18000,5',
  ];
  const { errors, updated_variants } = await readIn(lines, { duplicate_policy: 'update', dry_run: 'true' });
  expect(updated_variants).toBe(4);
  expect(errors).toEqual([
    { row_index: 2, message: expect.stringMatching(/^Ankara maxi dress S keeps its stock, .* “Adjust Stock”/) },
    { row_index: 5, message: expect.stringMatching(/^Ankara maxi dress M stays in the archives/) },
  ]);
  expect((await readIn(lines)).errors.at(-1).message).toBe('Skipped: Ankara maxi dress M is in the archives.');
});

test('an import refuses the prices that the form refuses', async () => {
  const [small] = backend.data.variants.where('product', 20_001);
  const before = structuredClone(small);
  // The first row is far below the cost of the dress, the second has final 400 under cost 500, and
  // the third has initial 600 under final 700.
  const lines = [
    'product_title,category_name,variant_size,price_cost,price_initial,price_final',
    'Ankara maxi dress,,sm,,,1850',
    'Apron,Kitchenware,md,500,,400',
    'Apron,Kitchenware,lg,500,600,700',
  ];
  // The trial has to refuse the same rows as the real import, with the same messages.
  for (const dry_run of ['true', 'false']) {
    const { errors, succeeded_rows } = await readIn(lines, { duplicate_policy: 'update', dry_run });
    expect(succeeded_rows).toBe(0);
    expect(errors.map(({ message }: { message: string }) => message)).toEqual([
      'Ankara maxi dress S: Final price cannot be less than cost price.',
      'Apron M: Final price cannot be less than cost price.',
      'Apron L: Initial price cannot be less than final price.',
    ]);
  }
  // The refused update must not have touched any value of the variant.
  expect(small).toEqual(before);
});

test('an import refuses new prices of users who may not set them', async () => {
  const { data } = backend;
  const product = data.products.find(({ title }) => title === 'Carved wall mask');
  const [small] = data.variants.where('product', product?.id ?? 0);
  const { final = 0 } = small?.price ?? {};
  // The import route demands this permission. With it the storekeeper gets as far as the price
  // check, which is what this test is about.
  data.roles.find(({ name }) => name === 'storekeeper')?.permissions.push('product.create');
  // Builds its own upload, since readIn signs in as the manager and sends to store 101.
  const send = async (price: number) => {
    // The mask has sizes of its own, so variant_size is "custom" and the name stands in
    // custom_size. Both are needed to match the variant.
    const lines = `product_title,variant_size,custom_size,price_final\nCarved wall mask,${small?.size},${small?.custom.size ?? ''},${price}`;
    const file = new File([lines], 'stock.csv', { type: 'text/csv' });
    const body = { file, store_id: '102', duplicate_policy: 'update', dry_run: 'false' };
    return (await signedIn(backend, 'storekeeper', 11).call('POST', '/stores/102/products/import/', multipart(body)))
      .body;
  };
  // One less than the current price is enough to count as a new price.
  expect(await send(final - 1)).toMatchObject({
    failed_rows: 1,
    errors: [{ row_index: 2, message: 'Carved wall mask Small: a new price needs a manager’s approval.' }],
  });
  expect(small?.price.final).toBe(final);
  // The unchanged price needs no approval and the row counts as an update.
  expect(await send(final)).toMatchObject({ updated_variants: 1, errors: [] });
});

test('a store is not low on variants that it never stocked', async () => {
  const { data } = backend;
  const [small] = data.variants.where('product', 20_001);
  // Puts one of the four sizes on a shelf of the Annex, without stock.
  data.shelves.insert({ variant: small?.id ?? 0, store: 102, low_stock_threshold: 0, backorder_allowed: false });
  const { body } = await signedIn(backend, 'manager', 11).call('GET', '/stores/102/products/20001/details/');
  // All four sizes are listed, but just the one with a shelf here can be low.
  expect(body).toMatchObject({ variants_count: 4, low_stock_variants: 1 });
});

/** Sends some of a variant from one store to another, as the owner may. */
const send = (variant_id: number, from_store_id: number, to_store_id: number) =>
  signedIn(backend, 'owner', 11).call(
    'POST',
    '/organizations/11/inventory/transfers/',
    { variant_id, from_store_id, to_store_id, quantity: 1 },
    { 'Idempotency-Key': `send-${variant_id}` },
  );

test('only users who work in all stores of a variant set its price and archive it', async () => {
  const { data } = backend;
  const cuff = data.products.find(({ title }) => title === 'Brass cuff');
  const [variant] = data.variants.where('product', cuff?.id ?? 0);
  // After this transfer both stores sell the cuff, so setting its price takes somebody who works
  // in both.
  expect((await send(variant?.id ?? 0, 102, store)).status).toBe(204);
  const manager = signedIn(backend, 'manager', 11);
  const places = data.storeMembers.where('store', 102);
  // A store member points to a membership, and that one to the user, so the match takes two steps.
  const place = places.find(({ membership }) => data.members.get(membership)?.user === manager.user.id);
  // The manager now works in store 101 but no longer in the Annex.
  data.storeMembers.remove(place?.id ?? 0);

  const path = `/products/${cuff?.id}/variants/${variant?.id}/`;
  const price = { cost: 1, initial: 99_999, final: 99_999 };
  // The reply has a status if the price has to wait, and none if it took effect.
  const setPrice = async () => (await manager.call('POST', `${path}price/`, { price })).body.price_update_status;
  expect(await setPrice()).toBe('pending_approval');
  expect(variant?.price).not.toEqual(price);
  // The cuff has a single variant without attributes, so title and price are enough to match it.
  const lines = ['product_title,price_final', 'Brass cuff,99999'];
  expect((await readIn(lines, { duplicate_policy: 'update' })).errors[0].message).toMatch(
    / needs a manager’s approval/,
  );
  // Archiving the variant, archiving the product and deleting the product for good all affect the
  // Annex, so each has to be refused.
  for (const [method, step] of [
    ['DELETE', path],
    ['DELETE', `${products}${cuff?.id}/`],
    ['POST', `${products}${cuff?.id}/hard-delete/`],
  ] as const) {
    expect(await manager.call(method, step)).toMatchObject({
      status: 403,
      body: { detail: 'Annex sells this too. Ask somebody who also works there.' },
    });
  }

  // Puts the manager back into the Annex. The steps refused above must now succeed, which shows
  // that the missing store was the cause.
  data.storeMembers.insert({ store: 102, membership: place?.membership ?? 0 });
  expect(await setPrice()).toBeUndefined();
  expect(variant?.price).toEqual(price);
  expect((await manager.call('DELETE', `${products}${cuff?.id}/`)).status).toBe(204);
});

test('an import adds no duplicate of a variant that another store sells', async () => {
  const { data } = backend;
  const mask = data.products.find(({ title }) => title === 'Carved wall mask');
  const [small, large] = data.variants.where('product', mask?.id ?? 0);
  // Brings the small mask into store 101, while the large one stays in the Annex alone.
  await send(small?.id ?? 0, 102, store);
  // Counted after the transfer, so the comparison below concerns the import alone.
  const before = [data.products.all().length, data.variants.all().length];
  const lines = [
    'product_title,category_name,attributes,variant_size,price_final,quantity',
    'Carved wall mask,Bags,size,Small,24900,4',
    'Carved wall mask,Bags,size,Large,99999,4',
    'Carved wall mask,Bags,size,Large,99999,4',
  ];
  const { errors, ...result } = await readIn(lines);
  expect(result).toMatchObject({ created_products: 0, created_variants: 1, skipped_rows: 2 });
  expect(errors.map(({ message }: { message: string }) => message)).toEqual([
    'Skipped: Carved wall mask Small is in the store already.',
    'Carved wall mask Large keeps the price that it has in other stores.',
    'Skipped: Carved wall mask Large is in an earlier row.',
  ]);
  expect([data.products.all().length, data.variants.all().length]).toEqual(before);
  expect(large?.price.final).not.toBe(99_999);
  const { body } = await signedIn(backend, 'manager', 11).call(
    'GET',
    `/stores/${store}/inventory/variants/${large?.id}/`,
  );
  expect(body.quantity).toBe(4);
  expect(backend.findMistakes()).toEqual([]);
});
