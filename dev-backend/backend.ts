import { Hono } from 'hono';
import { cors } from 'hono/cors';
import { affiliateRoutes } from './affiliate/routes';
import { appSettingsRoutes } from './app-settings/routes';
import { authRoutes } from './auth/routes';
import { createApi } from './core/api';
import { describeBody, readRawBody } from './core/body';
import { createData } from './core/data';
import { ConnectionCut, createFaults } from './core/faults';
import { createSteering, type Mail, type ReceivedCall } from './core/steering';
import { mediaRoutes } from './media/routes';
import { notificationRoutes } from './notifications/routes';
import { onboardingRoutes } from './onboarding/routes';
import { invitationRoutes } from './organizations/invitations';
import { receiptTemplateRoutes } from './organizations/receipt-templates';
import { roleRoutes } from './organizations/roles';
import { organizationRoutes } from './organizations/routes';
import { policyRoutes } from './policies/routes';
import { type Seed, seedDemo } from './seed';
import { createSignInService } from './sign-in-service/service';
import { storeRoutes } from './stores/routes';
import { userRoutes } from './users/routes';

export interface BackendOptions {
  /** The present time in milliseconds. */
  clock?: () => number;
  /** What the backend knows at first: the demo business where nothing else is given. */
  seed?: Seed;
}

const allowedHeaders = [
  'Authorization',
  'Content-Type',
  'X-Session-Token',
  'X-Device-Id',
  'X-Client-Platform',
  'X-Organization-Id',
  'X-Device-OS',
  'X-Device-Name',
  'X-Device-Model',
  'X-Device-Location',
  'Idempotency-Key',
  'X-Org-Delete-Confirmation',
  'X-Destructive-Confirmation',
];

function wait(milliseconds: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, milliseconds));
}

/** A backend with data of its own, for one test or one server. */
export function createBackend({ clock = Date.now, seed = seedDemo }: BackendOptions = {}) {
  const data = createData();
  const mailbox: Mail[] = [];
  const calls: ReceivedCall[] = [];
  const faults = createFaults();
  const signInService = createSignInService({ clock, mailbox });
  const routes = [
    ...authRoutes(signInService, clock),
    ...userRoutes,
    ...appSettingsRoutes,
    ...notificationRoutes,
    ...mediaRoutes,
    ...policyRoutes,
    ...organizationRoutes(signInService),
    ...roleRoutes,
    ...invitationRoutes,
    ...receiptTemplateRoutes,
    ...storeRoutes,
    ...onboardingRoutes,
    ...affiliateRoutes,
  ];
  const { api, forgetBookings } = createApi(routes, data, clock);

  function reset(): void {
    for (const rows of Object.values(data)) rows.clear();
    mailbox.length = 0;
    calls.length = 0;
    faults.set([]);
    forgetBookings();
    signInService.reset();
    seed({ data, signInService, now: clock() });
  }
  reset();

  async function answer(request: Request): Promise<Response> {
    const url = new URL(request.url);
    const path = url.pathname.slice('/api'.length);
    const body = await readRawBody(request);
    const call: ReceivedCall = {
      method: request.method,
      path,
      query: Object.fromEntries(url.searchParams),
      headers: Object.fromEntries(request.headers),
      body: describeBody(body),
      status: null,
    };
    calls.push(call);

    const fault = faults.take(request.method, path);
    if (fault?.delayMs) await wait(fault.delayMs);
    if (fault?.drop === 'request') throw new ConnectionCut();
    const reply = fault?.status
      ? Response.json(fault.body ?? { detail: 'This call fails for a test.' }, { status: fault.status })
      : await api.fetch(request, { call: { request, body } });
    if (fault?.drop === 'reply') throw new ConnectionCut();
    call.status = reply.status;
    return reply;
  }

  const app = new Hono();
  app.use('*', cors({ origin: '*', allowHeaders: allowedHeaders, exposeHeaders: ['X-Session-Token', 'X-Device-Id'] }));
  app.onError((error) => {
    throw error;
  });
  app.all('/api/*', (context) => answer(context.req.raw));
  app.route('/dev/sign-in-service', signInService.routes);
  app.route('/dev', createSteering({ data, routes, calls, mailbox, setFaults: faults.set, reset }));

  return {
    /** Takes what the platform's own fetch takes, so that a test can put it in its place. */
    async fetch(input: string | URL | Request, init?: RequestInit): Promise<Response> {
      const request = new Request(input, init);
      const { signal } = request;
      const aborted = new Promise<never>((_, reject) => {
        if (signal.aborted) reject(signal.reason);
        signal.addEventListener('abort', () => reject(signal.reason), { once: true });
      });
      return Promise.race([app.fetch(request), aborted]);
    },
    data,
    mailbox,
    calls,
    signInService,
    setFaults: faults.set,
    reset,
  };
}

export type Backend = ReturnType<typeof createBackend>;
