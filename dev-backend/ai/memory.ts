import { z } from 'zod';
import { counted } from '@/core/formats/text';
import type { AIMemoryFact, AISummary } from '@/records/assistant';
import { grants } from '../core/access';
import { filled, json } from '../core/body';
import { dayIn, dayMs } from '../core/days';
import { refusal } from '../core/refusal';
import { created, get, type MemberCall, patch, post } from '../core/route';
import { expensesReport } from '../insights/expenses';
import { salesReport } from '../insights/sales';
import { scopeOf } from '../insights/scope';
import { todayIn, whole } from './period';
import type { AIMemoryFactRow } from './rows';
import { moneyIn } from './wording';

const facts = '/organizations/:organizationId/ai/memory/facts/';

const factRecord = ({ organization: _, ...fact }: AIMemoryFactRow): AIMemoryFact => fact;

/** The last whole weeks, the latest first, in the figures that the reader may see. */
function weeklySummaries(call: MemberCall): AISummary[] {
  const { data, organization, standing } = call;
  const money = moneyIn(organization.currency);
  if (!grants(standing, 'insights.view')) return [];
  return Array.from({ length: 6 }, (_, weeks) => whole(todayIn(call), 'week', weeks + 1))
    .filter(({ last }) => last >= dayIn(organization.timezone, organization.created_at))
    .map(({ first, last }) => {
      const scope = scopeOf(call, { start_date: first, end_date: last });
      const { summary = {}, top_products: [best] = [] } = salesReport(data, scope);
      const { sees } = scope;
      const sentences = [
        sees.sales && `${counted(summary.sales_count ?? 0, 'sale')} completed.`,
        sees.revenue && `Sold for ${money(summary.net_revenue)}.`,
        sees.sales && best && `Most wanted: ${best.title}, ${counted(best.units ?? 0, 'unit')}.`,
        sees.expenses && `Spent ${money(expensesReport(data, scope).summary.total)}.`,
      ];
      const content = sentences.filter(Boolean).join(' ');
      return { id: Date.parse(first) / dayMs, kind: 'weekly', period_start: first, period_end: last, content };
    })
    .filter(({ content }) => content);
}

export const memoryRoutes = [
  get(facts, { access: 'ai.chat' }, ({ data, organization, url }) => {
    const isActive = url.searchParams.get('active') !== '0';
    const category = url.searchParams.get('category');
    return data.aiMemoryFacts
      .where('organization', organization.id)
      .filter((fact) => fact.active === isActive && (!category || fact.category === category))
      .map(factRecord);
  }),

  /** What is known already isn't learned twice. */
  post(
    facts,
    { access: 'ai.memory.manage', body: json({ statement: filled, category: z.literal('preference') }) },
    ({ data, organization, body }) => {
      const known = data.aiMemoryFacts
        .where('organization', organization.id)
        .find((fact) => fact.active && fact.statement === body.statement);
      if (known) return factRecord(known);
      const fact = { organization: organization.id, ...body, source: 'user', active: true };
      return created(factRecord(data.aiMemoryFacts.insert(fact)));
    },
  ),

  patch(
    `${facts}:factId/`,
    { access: 'ai.memory.manage', body: json({ active: z.boolean() }) },
    ({ data, fact, body }) => {
      if (fact.source !== 'user') throw refusal(400, 'Only what somebody taught the assistant can be switched off.');
      return factRecord(data.aiMemoryFacts.update(fact.id, body));
    },
  ),

  get('/organizations/:organizationId/ai/summaries/', { access: 'ai.chat' }, weeklySummaries),
];
