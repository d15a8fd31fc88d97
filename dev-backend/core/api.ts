import { Hono } from 'hono';
import { sessionOf } from '../auth/sessions';
import type { OrganizationRow } from '../organizations/rows';
import type { StoreRow } from '../stores/rows';
import { membershipOf, requireAccess, requireStanding } from './access';
import { checkBody, describeBody, type RawBody } from './body';
import type { Data } from './data';
import { denied, notFound, Refusal, refusal } from './refusal';
import type { Call, Route } from './route';

export interface ApiRequest {
  request: Request;
  body: RawBody;
}

interface Booking {
  body: string;
  reply: Promise<Response>;
}

function storeOf(data: Data, params: Record<string, unknown>): StoreRow | null {
  if ('storeId' in params) {
    const store = data.stores.get(params.storeId as number);
    if (!store) throw notFound('Store');
    return store;
  }
  if ('productId' in params) {
    const product = data.products.get(params.productId as number);
    if (!product) throw notFound('Product');
    return data.stores.get(product.store) ?? null;
  }
  if ('saleId' in params) {
    const sale = data.sales.get(params.saleId as number);
    if (!sale) throw notFound('Sale');
    return data.stores.get(sale.store) ?? null;
  }
  return null;
}

/** The organization that the client says it works in: one where the user is, or was, a member. */
function organizationNamed(data: Data, user: number, headers: Headers): OrganizationRow | null {
  const named = headers.get('x-organization-id');
  if (!named) return null;
  const organization = data.organizations.get(Number(named));
  if (!organization || !membershipOf(data, user, organization.id)) {
    throw refusal(403, 'You do not have permission to work in this organization.');
  }
  return organization;
}

const nowhere = { organization: null, standing: null, store: null };

/** Finds out where a call is made and whether its user may make it there. */
function judge(route: Route, data: Data, user: number, params: Record<string, unknown>, headers: Headers) {
  const { access, anyOrganization } = route.options;
  let organization = anyOrganization ? null : organizationNamed(data, user, headers);
  if (access === 'public' || access === 'user') return nowhere;

  const store = storeOf(data, params);
  if (store) organization = data.organizations.get(store.organization) ?? null;
  if ('orgId' in params) {
    organization = data.organizations.get(params.orgId as number) ?? null;
    if (!organization) throw notFound('Organization');
  }
  if (!organization) throw refusal(403, 'This call needs an organization to work in.');
  const standing = requireStanding(data, user, organization);
  requireAccess(access, standing);
  if (store && !standing.stores.includes(store.id)) throw denied();
  return { organization, standing, store };
}

/** Clients keep the token of any reply that looks like a session, so only signing in may send one. */
function looksLikeSession(body: unknown): boolean {
  if (typeof body !== 'object' || body === null || Array.isArray(body)) return false;
  const record = body as Record<string, unknown>;
  if ('session' in record || 'session_token' in record || 'sessionToken' in record || 'device_id' in record)
    return true;
  return 'token' in record && ['expires_at', 'last_seen_at', 'clerk_id'].some((name) => name in record);
}

/** Served over HTTP, the global `Response` is the server's own class, which not every reply belongs to. */
const isResponse = (answer: unknown): answer is Response =>
  Object.prototype.toString.call(answer) === '[object Response]';

function toResponse(route: Route, answer: unknown): Response {
  if (isResponse(answer)) return answer;
  if (answer === undefined) return new Response(null, { status: 204 });
  if (route.path !== '/auth/login' && looksLikeSession(answer)) {
    throw new Error(`The reply of ${route.path} would be taken for a session`);
  }
  return Response.json(answer);
}

export function refusalResponse(error: unknown): Response {
  if (error instanceof Refusal) return Response.json(error.body, { status: error.status });
  console.error('[backend]', error);
  return Response.json({ detail: 'The backend failed.' }, { status: 500 });
}

export function createApi(routes: Route[], data: Data, clock: () => number) {
  const bookings = new Map<string, Booking>();
  const api = new Hono<{ Bindings: { call: ApiRequest } }>().basePath('/api');

  async function answer(route: Route, { request, body: rawBody }: ApiRequest, path: Record<string, string>) {
    const url = new URL(request.url);
    const { headers } = request;
    const session = route.options.access === 'public' ? null : sessionOf(data, headers, clock());
    const user = session ? data.users.get(session.row.user) : undefined;
    if (route.options.access !== 'public' && !user) throw refusal(401, 'Your session has ended. Please sign in again.');

    const params = Object.fromEntries(
      Object.entries(path).map(([name, value]) => [name, name.endsWith('Id') ? Number(value) : value]),
    );
    const place = user ? judge(route, data, user.id, params, headers) : nowhere;
    const call = {
      data,
      now: new Date(clock()).toISOString(),
      params,
      url,
      headers,
      body: checkBody(route.options.body, rawBody),
      user: user ?? null,
      session: session?.row ?? null,
      ...place,
    } as unknown as Call;

    const reply = async () => toResponse(route, await route.answer(call));
    const response = route.options.idempotent ? await bookOnce(user?.id, request, rawBody, reply) : await reply();
    if (!session?.renewedToken) return response;
    const renewed = new Response(response.body, response);
    renewed.headers.set('X-Session-Token', session.renewedToken);
    return renewed;
  }

  async function bookOnce(
    user: number | undefined,
    request: Request,
    rawBody: RawBody,
    reply: () => Promise<Response>,
  ) {
    const key = request.headers.get('idempotency-key');
    if (!key) throw refusal(400, 'This call needs an Idempotency-Key.');
    const name = `${user} ${request.method} ${new URL(request.url).pathname} ${key}`;
    const body = JSON.stringify(describeBody(rawBody));
    const earlier = bookings.get(name);
    if (earlier) {
      if (earlier.body !== body) {
        throw new Refusal(409, {
          code: 'IDEMPOTENCY_CONFLICT',
          detail: 'This Idempotency-Key was already used for something else.',
        });
      }
      return (await earlier.reply).clone();
    }
    const booking = { body, reply: reply() };
    bookings.set(name, booking);
    try {
      return (await booking.reply).clone();
    } catch (error) {
      // Nothing was booked, so the same key may try again.
      bookings.delete(name);
      throw error;
    }
  }

  for (const route of routes) {
    if (/:(orgId|storeId|productId|saleId)/.test(route.path) && /^(public|user)$/.test(route.options.access)) {
      throw new Error(`${route.path} lies in an organization, so it needs members' access`);
    }
    const pattern = route.path.replaceAll(/:(\w+Id)\b/g, ':$1{[0-9]+}');
    api.on(route.method, pattern, async (context) => {
      try {
        return await answer(route, context.env.call, context.req.param());
      } catch (error) {
        return refusalResponse(error);
      }
    });
  }
  api.notFound((context) =>
    Response.json({ detail: `There is nothing at ${context.req.method} ${context.req.path}.` }, { status: 404 }),
  );

  return { api, forgetBookings: () => bookings.clear() };
}
