import type { Feature } from '../core/feature';
import { notFound } from '../core/refusal';
import { get } from '../core/route';

const POLICIES = new Map([
  ['terms', ['Terms of Service', 'You keep your shop’s records true, and Kelvaro keeps them for you.']],
  [
    'privacy',
    ['Privacy Policy', 'What you enter belongs to you. Kelvaro uses it to run your shop, and for nothing else.'],
  ],
]);

export const policies: Feature = {
  routes: [
    get('/policies/:slug/view', { access: 'public' }, ({ params }) => {
      const policy = POLICIES.get(params.slug);
      if (!policy) throw notFound('Policy');
      const [title, text] = policy;
      const page = `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${title}</title><body style="font:16px/1.5 sans-serif;margin:24px"><h1>${title}</h1><p>${text}</p></body></html>`;
      return new Response(page, { headers: { 'Content-Type': 'text/html; charset=utf-8' } });
    }),
  ],
};
