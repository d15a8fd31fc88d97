import { Hono } from 'hono';
import { collectionsOf, type Data } from './data';
import type { createFaults } from './faults';
import type { Route } from './route';

export interface Mail {
  to: string;
  subject: string;
  code: string;
  at: string;
}

export interface ReceivedCall {
  method: string;
  /** Below the API's root, without the query. */
  path: string;
  query: Record<string, string>;
  headers: Record<string, string>;
  body: unknown;
  /** The status of the reply. Null while the call is running, and if it never arrived. */
  status: number | null;
}

interface Steered {
  data: Data;
  routes: Route[];
  calls: ReceivedCall[];
  mailbox: Mail[];
  faults: ReturnType<typeof createFaults>;
  findMistakes: () => string[];
  reset: () => void;
}

/** The endpoints below "/dev", by which tests and developers look into the backend and make calls fail. */
export function createSteering({ data, routes, calls, mailbox, faults, findMistakes, reset }: Steered) {
  const steering = new Hono();
  const collections = () => Object.fromEntries(collectionsOf(data));

  steering.get('/routes', (context) =>
    context.json(routes.map(({ method, path, options }) => ({ method, path, access: options.access }))),
  );
  steering.get('/requests', (context) => context.json(calls));
  steering.get('/mailbox', (context) => context.json(mailbox));
  steering.get('/mistakes', (context) => context.json(findMistakes()));
  steering.get('/data', (context) =>
    context.json(Object.fromEntries(collectionsOf(data).map(([name, rows]) => [name, rows.all()]))),
  );
  steering.get('/data/:collection', (context) =>
    context.json(collections()[context.req.param('collection')]?.all() ?? []),
  );
  steering.patch('/data/:collection/:id', async (context) => {
    const { collection, id } = context.req.param();
    return context.json(collections()[collection]?.update(Number(id), await context.req.json()));
  });

  // Replaces all faults, so an empty list removes them.
  steering.post('/faults', async (context) => {
    faults.set(await context.req.json());
    return context.body(null, 204);
  });
  steering.post('/reset', (context) => {
    reset();
    return context.body(null, 204);
  });
  return steering;
}
