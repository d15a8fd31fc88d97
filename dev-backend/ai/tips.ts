/*
 * Works out the signals anew on each GET and stores just an id and a status for each, under
 * organization, store and code. A PATCH marks one row as dismissed, and the next GET leaves its
 * signal out.
 */
import { z } from 'zod';
import type { AIRecommendation } from '@/records/assistant';
import { json } from '../core/body';
import { get, patch } from '../core/route';
import { scopeOf } from '../insights/scope';
import { signalsOf } from '../insights/signals';

const list = '/organizations/:organizationId/ai/recommendations/';

export const tipRoutes = [
  /** The signals of the reports, without those that a user has dismissed. */
  get(list, { access: 'ai.chat' }, (call) => {
    const { data, organization, url } = call;
    // A missing, zero or non-numeric store_id becomes null, which has rows of its own, so
    // dismissing a signal there leaves the lists of single stores as they are.
    const store = Number(url.searchParams.get('store_id')) || null;
    const known = data.aiRecommendations.where('organization', organization.id).filter((row) => row.store === store);
    return signalsOf(data, scopeOf(call, { store_id: store }))
      .map(({ code, title, detail: body, domain, severity }): AIRecommendation => {
        // This GET also writes: a code without a row gets an open one, since the PATCH needs an id
        // to address.
        const { id, status } =
          known.find((row) => row.code === code) ??
          data.aiRecommendations.insert({ organization: organization.id, store, code, status: 'open' });
        return { id, title, body, domain, severity: severity === 'critical' ? 'error' : severity, code, status };
      })
      .filter(({ status }) => status === 'open');
  }),

  patch(
    `${list}:recommendationId/`,
    { access: 'ai.chat', body: json({ status: z.literal('dismissed') }) },
    ({ data, recommendation, body }) => {
      data.aiRecommendations.update(recommendation.id, body);
    },
  ),
];
