import { z } from 'zod';
import type { AIRecommendation } from '@/records/assistant';
import { json } from '../core/body';
import { get, patch } from '../core/route';
import { scopeOf } from '../insights/scope';
import { signalsOf } from '../insights/signals';

const list = '/organizations/:organizationId/ai/recommendations/';

export const tipRoutes = [
  /** The signals of the reports, with their status. */
  get(list, { access: 'ai.chat' }, (call) => {
    const { data, organization, url } = call;
    const asked = (name: string) => url.searchParams.get(name);
    const store = Number(asked('store_id')) || null;
    const known = data.aiRecommendations.where('organization', organization.id).filter((row) => row.store === store);
    return signalsOf(data, scopeOf(call, { store_id: store }))
      .map(({ code, title, detail: body, domain, severity }): AIRecommendation => {
        const { id, status } =
          known.find((row) => row.code === code) ??
          data.aiRecommendations.insert({ organization: organization.id, store, code, status: 'open' });
        return { id, title, body, domain, severity: severity === 'critical' ? 'error' : severity, code, status };
      })
      .filter(({ status, domain }) => status === (asked('status') || status) && domain === (asked('domain') || domain));
  }),

  patch(
    `${list}:recommendationId/`,
    { access: 'ai.chat', body: json({ status: z.enum(['open', 'dismissed']) }) },
    ({ data, recommendation, body }) => {
      data.aiRecommendations.update(recommendation.id, body);
    },
  ),
];
