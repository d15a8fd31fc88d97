import { randomUUID } from 'node:crypto';
import { z } from 'zod';
import type { ExportCloudLink, ExportJob } from '@/records/data-export';
import { grants } from '../core/access';
import { day, json } from '../core/body';
import { hourMs } from '../core/days';
import type { Feature } from '../core/feature';
import { invalid, refusal } from '../core/refusal';
import { created, get, post } from '../core/route';
import { writeFile } from './files';
import type { ExportRow } from './rows';
import { inventoryTable, salesTable } from './tables';

/** An export takes a moment, as on the real backend. */
const startMs = 700;
const workMs = 1500;

function jobRecord({ id, error, created_at }: ExportRow, now: string): ExportJob {
  const age = Date.parse(now) - Date.parse(created_at);
  if (age < workMs) return { id, status: age < startMs ? 'pending' : 'processing' };
  return error ? { id, status: 'failed', error } : { id, status: 'ready' };
}

const dayOrNone = z.union([z.literal(''), day]);

const exportRequest = json({
  data_types: z.array(z.enum(['sales', 'inventory'])).min(1),
  format: z.enum(['csv', 'pdf']),
  delivery_method: z.enum(['download', 'email', 'cloud-link']),
  filters: z.strictObject({
    sales_date_range: z.enum(['7d', '30d', '90d', '365d', 'custom']),
    sales_start_date: dayOrNone.optional(),
    sales_end_date: dayOrNone.optional(),
    inventory_scope: z.enum(['current-store', 'all']),
  }),
});

const tables = {
  sales: { permission: 'sale.view', make: salesTable },
  inventory: { permission: 'inventory.view', make: inventoryTable },
};

export const dataExport: Feature = {
  collections: { exports: 90_001 },
  ids: { export: { of: 'exports', user: ({ user }) => user } },
  routes: [
    post('/exports/initiate/', { access: 'member', body: exportRequest }, async (call) => {
      const { data, user, standing, body, now } = call;
      const { data_types, format, filters } = body;
      const closed = data_types.find((type) => !grants(standing, tables[type].permission));
      if (closed) throw refusal(403, `You do not have permission to export ${closed}.`);
      const { sales_date_range: range, sales_start_date: first, sales_end_date: last } = filters;
      if (data_types.includes('sales') && range === 'custom' && !(first && last && first <= last)) {
        throw invalid({ sales_date_range: 'Choose the first and the last day of the sales.' });
      }
      const row = data.exports.insert({
        user: user.id,
        format,
        created_at: now,
        error: null,
        file: await writeFile(
          format,
          data_types.map((type) => tables[type].make(call, filters)),
        ),
        key: null,
        key_expires_at: null,
      });
      return created(jobRecord(row, now));
    }),

    get('/exports/:exportId/', { access: 'member' }, ({ export: row, now }) => jobRecord(row, now)),

    post('/exports/:exportId/cloud-link/', { access: 'member' }, ({ data, export: row, url, now }): ExportCloudLink => {
      if (jobRecord(row, now).status !== 'ready') throw refusal(400, 'This export is not ready.');
      const key = randomUUID();
      const expires_at = new Date(Date.parse(now) + hourMs).toISOString();
      data.exports.update(row.id, { key, key_expires_at: expires_at });
      return { cloud_url: `${url.origin}/api/exports/files/${key}/`, expires_at };
    }),

    get('/exports/files/:key/', { access: 'public' }, ({ data, params, now }) => {
      const row = data.exports.find(({ key }) => key === params.key);
      if (!row?.key_expires_at || row.key_expires_at <= now) throw refusal(410, 'This link has expired.');
      const name = `kelvaro-export-${row.id}.${row.format}`;
      return new Response(row.file.bytes, {
        headers: { 'Content-Type': row.file.type, 'Content-Disposition': `attachment; filename="${name}"` },
      });
    }),
  ],
};
