import { Hono } from 'hono';
import { sessionOf } from '../auth/sessions';
import type { SignInService } from '../sign-in-service/service';
import { checkBody, type RawBody } from './body';
import { createBookings } from './bookings';
import type { Data } from './data';
import { checkIds, judge, type PathIds } from './place';
import { Refusal, refusal } from './refusal';
import type { Call, Route } from './route';

interface ApiRequest {
  request: Request;
  body: RawBody;
}

/** Clients store the token of any reply that looks like a session, so only the sign-in may send one. */
function looksLikeSession(body: unknown): boolean {
  if (typeof body !== 'object' || body === null || Array.isArray(body)) return false;
  const record = body as Record<string, unknown>;
  if ('session' in record || 'session_token' in record || 'sessionToken' in record || 'device_id' in record)
    return true;
  return 'token' in record && ['expires_at', 'last_seen_at', 'clerk_id'].some((name) => name in record);
}

/** Over HTTP, the server replaces the global `Response` with its own class, and some replies have the old one. */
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

function refusalResponse(error: unknown): Response {
  if (error instanceof Refusal) return Response.json(error.body, { status: error.status });
  console.error('[backend]', error);
  return Response.json({ detail: 'The backend failed.' }, { status: 500 });
}

interface ApiParts {
  routes: Route[];
  ids: PathIds;
  data: Data;
  signInService: SignInService;
  clock: () => number;
}

export function createApi({ routes, ids, data, signInService, clock }: ApiParts) {
  const bookings = createBookings();
  const api = new Hono<{ Bindings: { call: ApiRequest } }>().basePath('/api');

  async function answer(route: Route, { request, body }: ApiRequest, params: Record<string, string>) {
    const { headers } = request;
    const isPublic = route.options.access === 'public';
    const session = isPublic ? null : sessionOf(data, headers, clock());
    const user = session ? data.users.get(session.row.user) : undefined;
    if (!isPublic && !user) throw refusal(401, 'Your session has ended. Please sign in again.');

    const place = user ? judge(route, params, ids, data, user.id, headers) : {};
    const call = {
      data,
      signInService,
      now: new Date(clock()).toISOString(),
      params,
      url: new URL(request.url),
      headers,
      body: checkBody(route.options.body, body),
      user: user ?? null,
      session: session?.row ?? null,
      ...place,
    } as unknown as Call;

    const reply = async () => toResponse(route, await route.answer(call));
    const { idempotent } = route.options;
    const isKeyed = idempotent || headers.has('idempotency-key');
    const response = isKeyed ? await bookings.once(request, body, idempotent, reply) : await reply();
    if (!session?.renewedToken) return response;
    const renewed = new Response(response.body, response);
    renewed.headers.set('X-Session-Token', session.renewedToken);
    return renewed;
  }

  for (const route of routes) {
    checkIds(route, ids);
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

  return { api, forgetBookings: bookings.forget };
}
