import { appendToFormData } from '@/core/formats/form-data';
import { api, type FetchInit, fetchApi, resolveAuthToken } from '@/core/requests/api';
import { noReplyError, readApiError } from '@/core/requests/api-error';
import { pathSegment } from '@/core/requests/path-segment';
import { getDeviceInfoHeaders } from '@/core/requests/session-recovery';
import { buildStableRequestKey, runSingleFlight } from '@/core/requests/single-flight';
import type { AuthSession, AuthUser, SignupIntent } from '@/records/user';

type Id = number | string;
type OrgSwitch = { org_id: Id; store_id?: Id | null };
type StoreSwitch = { store_id?: Id | null };
type SessionContext = { organization_id?: Id | null; store_id?: Id | null };

const SECRET_FIELDS = ['session', 'auth', 'token', 'session_token', 'sessionToken'] as const;

/** Replies hold the record as `user` or are the record. Its session secrets are removed. */
function readUser(reply: unknown): AuthUser {
  const record = (reply as { user?: unknown } | null)?.user ?? reply;
  const user = { ...(record as Record<string, unknown>) };
  // Without an id, the app would treat the user as signed out.
  if (!user.id) throw noReplyError(new Error('The reply names no user.'), false);
  for (const field of SECRET_FIELDS) delete user[field];
  return user as unknown as AuthUser;
}

async function login(token: string): Promise<AuthUser> {
  return runSingleFlight(buildStableRequestKey('auth:login', [token]), async () => {
    const headers = await getDeviceInfoHeaders();
    return readUser(await api.post('/auth/login', undefined, { token, headers }));
  });
}

async function current(rules?: Pick<FetchInit, 'quiet'>): Promise<AuthUser> {
  const reply = await fetchApi('/users/me/', await resolveAuthToken(), rules);
  return readUser(reply.data);
}

async function update(id: Id, changes: Record<string, unknown>): Promise<AuthUser> {
  const reply = await fetchApi(`/users/${pathSegment(id)}/`, await resolveAuthToken(), {
    method: 'PATCH',
    body: appendToFormData(changes),
  });
  if (!reply.ok) await readApiError(reply, `Profile update failed (${reply.status})`);
  return readUser(reply.data);
}

async function sessions(): Promise<AuthSession[]> {
  const reply = await api.get<unknown>('/auth/sessions');
  if (Array.isArray(reply)) return reply;
  const record = (reply ?? {}) as Record<string, unknown>;
  const list = [record.results, record.sessions, record.data].find(Array.isArray);
  return (list as AuthSession[] | undefined) ?? [];
}

export const userApi = {
  login,
  current,
  update,
  sessions,
  logoutCurrentSession: () => api.post('/auth/logout'),
  switchOrg: async (target: OrgSwitch) => readUser(await api.post('/users/set_current_org/', appendToFormData(target))),
  switchStore: async (target: StoreSwitch) =>
    readUser(await api.post('/users/set_current_store/', appendToFormData(target))),
  logoutAllSessions: () => api.post('/auth/logout-all'),
  revokeSession: (sessionId: Id) => api.post(`/auth/sessions/${pathSegment(sessionId)}/revoke`),
  setOnboardingIntent: async (intent: SignupIntent | null) =>
    readUser(await api.post('/users/onboarding-intent/', { onboarding_intent: intent })),

  signup: (_details: unknown, token: string) => login(token),
  employeePermissions: () => api.get('/roles/employee/'),
  updateSessionContext: async (context: SessionContext) =>
    readUser(await api.patch('/auth/session/context', appendToFormData(context))),
};
