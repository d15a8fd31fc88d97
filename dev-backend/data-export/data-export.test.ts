/** @jest-environment node */
import type { ExportRequest } from '@/records/data-export';
import type { Sale } from '@/records/sale';
import { createBackend } from '../backend';
import { readCsv } from '../products/spreadsheet';
import { signedIn } from '../testing';

let time = Date.now();
const backend = createBackend({ clock: () => time });
beforeEach(() => backend.reset());

const business = 11;
const request: ExportRequest = {
  data_types: ['sales'],
  format: 'csv',
  delivery_method: 'download',
  filters: { sales_date_range: '30d', inventory_scope: 'current-store' },
};

async function exported(as: ReturnType<typeof signedIn>, changes: Partial<ExportRequest>) {
  const { body: job } = await as.call('POST', '/exports/initiate/', { ...request, ...changes });
  expect(job.status).toBe('pending');
  time += 2000;
  expect((await as.call('GET', `/exports/${job.id}/`)).body.status).toBe('ready');
  const { body: link } = await as.call('POST', `/exports/${job.id}/cloud-link/`);
  return backend.fetch(link.cloud_url);
}

const rowsOf = async (file: Response) => readCsv(await file.text());

test('the file holds the sales of its days, with their true sums', async () => {
  const owner = signedIn(backend, 'owner', business);
  const day = new Date(time - 86_400_000).toISOString().slice(0, 10);
  const filters = {
    ...request.filters,
    sales_date_range: 'custom',
    sales_start_date: day,
    sales_end_date: day,
  } as const;
  const [heads = [], ...rows] = await rowsOf(await exported(owner, { filters }));
  const { body } = await owner.call(
    'GET',
    `/organizations/${business}/sales/?limit=5000&start_date=${day}&end_date=${day}`,
  );
  expect(rows.length).toBeGreaterThan(0);
  expect(rows.map((row) => [row[heads.indexOf('Reference')], Number(row[heads.indexOf('Total (NGN)')])])).toEqual(
    body.results.map((sale: Sale) => [sale.sale_ref, sale.total_price]),
  );
});

test('nobody exports more than they may see', async () => {
  const filters = { ...request.filters, inventory_scope: 'all' } as const;
  const storesIn = async (as: string) => {
    const rows = await rowsOf(await exported(signedIn(backend, as, business), { data_types: ['inventory'], filters }));
    return [...new Set(rows.slice(1).map(([store]) => store))].sort();
  };
  expect(await storesIn('owner')).toEqual(['Annex', 'Main']);
  expect(await storesIn('cashier')).toEqual(['Main']);
  const storekeeper = signedIn(backend, 'storekeeper', business);
  expect((await storekeeper.call('POST', '/exports/initiate/', request)).body.detail).toMatch('export sales');
});

test('a link ends, and a report has pages', async () => {
  const file = await exported(signedIn(backend, 'owner', business), {
    format: 'pdf',
    data_types: ['sales', 'inventory'],
  });
  expect(file.headers.get('content-disposition')).toMatch('.pdf');
  expect(await file.text()).toMatch(/^%PDF-1.4.*\/Type \/Page .*%%EOF\n$/s);
  const key = backend.data.exports.all()[0]?.key;
  time += 2 * 3_600_000;
  expect((await backend.fetch(`http://backend.test/api/exports/files/${key}/`)).status).toBe(410);
});
