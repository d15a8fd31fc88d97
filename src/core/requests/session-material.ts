import { isRecord } from '@/core/is-record';

type Fields = Record<string, unknown>;

/** The parts of a reply that may hold a session. The body is absent when it is not JSON. */
type SessionReply = { header: (name: string) => string | null; body?: unknown };
export type SessionMaterial = { token?: string; deviceId?: string };

const SESSION_FIELDS = ['device_id', 'expires_at', 'last_seen_at', 'clerk_id'];
const PUSH_TOKEN_PREFIXES = ['ExponentPushToken[', 'ExpoPushToken['];
const SHORTEST_TOKEN = 16;

const fieldsOf = (value: unknown): Fields => (isRecord(value) ? value : {});
const looksLikeSession = (body: Fields) => SESSION_FIELDS.some((field) => field in body);

function isTokenCandidate(value: unknown): value is string {
  if (typeof value !== 'string') return false;
  const text = value.trim();
  return text.length >= SHORTEST_TOKEN && !PUSH_TOKEN_PREFIXES.some((prefix) => text.startsWith(prefix));
}

function readBody(value: unknown) {
  const body = fieldsOf(value);
  const isSession = looksLikeSession(body);
  const session = fieldsOf(body.session || fieldsOf(body.user).session || (isSession ? body : undefined));
  const auth = fieldsOf(body.auth);
  const candidates = [
    session.token,
    session.session_token,
    body.session_token,
    body.sessionToken,
    auth.session_token,
    auth.sessionToken,
    isSession ? body.token : undefined,
  ];
  return {
    inactive: session.is_active === false,
    token: candidates.find(isTokenCandidate),
    deviceId: session.device_id === undefined || session.device_id === null ? undefined : String(session.device_id),
  };
}

/** Finds the session in the reply to a write or a sign-in. The body comes before the headers. */
export function sessionInWriteReply({ header, body }: SessionReply): SessionMaterial {
  const found = readBody(body);
  const fromBody: SessionMaterial = found.inactive ? {} : found;
  return {
    token: fromBody.token ?? (header('X-Session-Token') || undefined),
    deviceId: fromBody.deviceId || header('X-Device-Id') || undefined,
  };
}

/**
 * Finds the session in the successful reply to a read. The header comes before the body, and an ended session is
 * ignored.
 */
export function sessionInReadReply({ header, body }: SessionReply): SessionMaterial {
  const found = readBody(body);
  if (found.inactive) return {};
  return { token: header('X-Session-Token') || found.token, deviceId: found.deviceId || undefined };
}
