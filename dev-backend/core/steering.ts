import { Hono } from 'hono';
import { collectionsOf, type Data } from './data';
import type { Fault } from './faults';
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
  /** None while it is being handled, and for a call that was cut off. */
  status: number | null;
}

interface Steered {
  data: Data;
  routes: Route[];
  calls: ReceivedCall[];
  mailbox: Mail[];
  setFaults: (faults: Fault[]) => void;
  reset: () => void;
}

/** The calls with which a test looks behind the scenes and pulls the strings. */
export function createSteering({ data, routes, calls, mailbox, setFaults, reset }: Steered) {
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
  steering.post('/faults', async (context) => {
    const faults = await context.req.json();
    if (!Array.isArray(faults) || faults.some((fault) => typeof fault?.path !== 'string')) {
      return context.json({ detail: 'Send a list of faults, each with a path.' }, 400);
    }
    setFaults(faults);
    return context.body(null, 204);
  });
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
