import { z } from 'zod';
import type { AIRecommendation } from '@/records/assistant';
import { grants } from '../core/access';
import { json } from '../core/body';
import { notFound } from '../core/refusal';
import { get, patch } from '../core/route';
import { scopeOf } from '../insights/scope';
import { signalsOf } from '../insights/signals';
import { handlesDrafts, proposeOrders } from './workflows';

const list = '/organizations/:organizationId/ai/recommendations/';

export const tipRoutes = [
  /** Always what the figures say by now. */
  get(list, { access: 'ai.chat' }, (call) => {
    const { data, organization, standing, url } = call;
    const asked = (name: string) => url.searchParams.get(name);
    const store = Number(asked('store_id')) || null;
    const scope = scopeOf(call, { store_id: store });
    const cards = grants(standing, 'insights.view') ? signalsOf(data, scope) : [];
    const known = data.aiRecommendations.where('organization', organization.id).filter((row) => row.store === store);
    // What is over may come again, and is news then. Only whoever sees everything sees that it is over.
    if (Object.values(scope.sees).every(Boolean)) {
      for (const { id, code } of known)
        if (!cards.some((card) => card.code === code)) data.aiRecommendations.remove(id);
    }
    if (asked('refresh') && handlesDrafts(call)) proposeOrders(call);
    return cards
      .map(({ code, title, detail: body, domain, severity: grade }): AIRecommendation => {
        const { id, status } =
          known.find((row) => row.code === code) ??
          data.aiRecommendations.insert({ organization: organization.id, store, code, status: 'open' });
        // The tones of the theme have other names than the grades of a signal.
        return { id, title, body, domain, severity: grade === 'critical' ? 'error' : grade, code, status };
      })
      .filter(({ status, domain }) => status === (asked('status') || status) && domain === (asked('domain') || domain));
  }),

  patch(
    `${list}:recommendationId/`,
    { access: 'ai.chat', body: json({ status: z.enum(['open', 'dismissed']) }) },
    ({ data, standing, recommendation: row, body }) => {
      if (row.store !== null && !standing.stores.includes(row.store)) throw notFound('Recommendation');
      data.aiRecommendations.update(row.id, body);
    },
  ),
];
