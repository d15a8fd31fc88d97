/*
 * Serves the policy texts with public access, once as data and once as a small HTML page. Both
 * routes look the text up through policyOf, so an unknown slug is refused the same way in each.
 */
import type { PolicySlug } from '@/records/policy';
import type { Feature } from '../core/feature';
import { notFound } from '../core/refusal';
import { get } from '../core/route';
import { POLICIES } from './texts';

function policyOf(slug: string) {
  // Object.hasOwn ignores inherited keys, so a slug such as "constructor" is refused too.
  if (!Object.hasOwn(POLICIES, slug)) throw notFound('Policy');
  return POLICIES[slug as PolicySlug];
}

export const policies: Feature = {
  routes: [
    get('/policies/:slug', { access: 'public' }, ({ params }) => policyOf(params.slug)),

    // For browsers. The app draws the text itself.
    get('/policies/:slug/view', { access: 'public' }, ({ params }) => {
      const { title, content } = policyOf(params.slug);
      // The number of # signs becomes the heading level, so "## Payouts" turns into an h2. Line
      // breaks stay in the text, and the pre-line style of the page shows them.
      const text = content
        .replace(/^(#+) (.*)$/gm, (_, { length }: string, heading: string) => `<h${length}>${heading}</h${length}>`)
        .replace(/\*\*(.*?)\*\*/g, '<b>$1</b>');
      const page = `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${title}</title><body style="font:16px/1.5 sans-serif;margin:24px;white-space:pre-line">${text}</body></html>`;
      return new Response(page, { headers: { 'Content-Type': 'text/html; charset=utf-8' } });
    }),
  ],
};
