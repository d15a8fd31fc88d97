import { z } from 'zod';
import { filled, json } from '../core/body';
import type { Data } from '../core/data';
import { created, del, get, patch, post } from '../core/route';
import { templateRecord } from './records';

const template = {
  name: filled,
  doc_type: z.enum(['receipt', 'payment_slip', 'delivery_slip', 'return_slip', 'final_receipt']),
  page_size: filled,
  custom_width: z.union([z.number(), z.string()]).nullable().optional(),
  custom_height: z.union([z.number(), z.string()]).nullable().optional(),
  orientation: z.enum(['portrait', 'landscape']),
  footer_note: z.string().optional(),
  is_default: z.boolean().optional(),
  sections: z.array(z.string()),
  section_config: z.record(z.string(), z.unknown()).optional(),
};

/** Each kind of document has one default template at most. */
function keepOneDefault(data: Data, id: number): void {
  const chosen = data.receiptTemplates.get(id);
  if (!chosen?.is_default) return;
  for (const row of data.receiptTemplates.all()) {
    const rival = row !== chosen && row.organization === chosen.organization && row.doc_type === chosen.doc_type;
    if (rival) row.is_default = false;
  }
}

export const receiptTemplateRoutes = [
  get('/organizations/:organizationId/receipt-templates/', { access: 'member' }, ({ data, organization }) =>
    data.receiptTemplates.filter((row) => row.organization === organization.id).map(templateRecord),
  ),

  post(
    '/organizations/:organizationId/receipt-templates/',
    { access: 'organization.manage', body: json(template) },
    ({ data, organization, body }) => {
      const row = data.receiptTemplates.insert({ ...body, organization: organization.id });
      keepOneDefault(data, row.id);
      return created(templateRecord(row));
    },
  ),

  patch(
    '/organizations/:organizationId/receipt-templates/:templateId/',
    { access: 'organization.manage', body: json(z.object(template).partial().shape) },
    ({ data, template: row, body }) => {
      data.receiptTemplates.update(row.id, body);
      keepOneDefault(data, row.id);
      return templateRecord(row);
    },
  ),

  del(
    '/organizations/:organizationId/receipt-templates/:templateId/',
    { access: 'organization.manage' },
    ({ data, template: row }) => {
      data.receiptTemplates.remove(row.id);
    },
  ),
];
