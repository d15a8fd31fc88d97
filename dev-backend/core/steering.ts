import { Hono } from 'hono';
import { collectionsOf, type Data } from './data';
import type { createFaults, Fault } from './faults';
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

/** Endpoints for tests: they read the backend's data and set faults. */
export function createSteering({ data, routes, calls, mailbox, faults, findMistakes, reset }: Steered) {
  const steering = new Hono();
  const collection = (name: string) => collectionsOf(data).find(([known]) => known === name)?.[1];

  steering.post('/reset', (context) => {
    reset();
    return context.body(null, 204);
  });
  steering.get('/routes', (context) =>
    context.json(routes.map(({ method, path, options }) => ({ method, path, access: options.access }))),
  );
  steering.get('/requests', (context) => context.json(calls));
  // A list replaces all faults, so an empty one removes them. A single fault is added.
  steering.post('/faults', async (context) => {
    const sent: Fault | Fault[] = await context.req.json();
    if ([sent].flat().some((fault) => typeof fault?.path !== 'string')) {
      return context.json({ detail: 'Send a fault, or a list of them, each with a path.' }, 400);
    }
    if (Array.isArray(sent)) faults.set(sent);
    else faults.add(sent);
    return context.body(null, 204);
  });
  // Returns the contradictions in the data.
  steering.get('/mistakes', (context) => context.json(findMistakes()));
  steering.get('/mailbox', (context) => context.json(mailbox));
  steering.get('/data', (context) =>
    context.json(Object.fromEntries(collectionsOf(data).map(([name, rows]) => [name, rows.all()]))),
  );
  steering.get('/data/:collection', (context) => {
    const rows = collection(context.req.param('collection'));
    return rows ? context.json(rows.all()) : context.notFound();
  });
  steering.get('/data/:collection/:id', (context) => {
    const row = collection(context.req.param('collection'))?.get(Number(context.req.param('id')));
    return row ? context.json(row) : context.notFound();
  });
  steering.patch('/data/:collection/:id', async (context) => {
    const rows = collection(context.req.param('collection'));
    const row = rows?.get(Number(context.req.param('id')));
    if (!rows || !row) return context.notFound();
    const changes = await context.req.json();
    const unknown = Object.keys(changes).find((name) => !(name in row));
    if (unknown) return context.json({ detail: `There is no field ${unknown}.` }, 400);
    return context.json(rows.update(row.id, changes));
  });
  steering.notFound((context) => context.json({ detail: `There is nothing at ${context.req.path}.` }, 404));
  return steering;
}
