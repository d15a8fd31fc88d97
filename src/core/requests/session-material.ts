import { isRecord } from '@/core/is-record';
import type { ApiReply } from './send-request';

type Fields = Record<string, unknown>;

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

/** Finds the session in the reply to a POST, PUT or PATCH. The body comes before the headers. */
export function sessionInPostReply({ headers, data }: Pick<ApiReply, 'headers' | 'data'>): SessionMaterial {
  const found = readBody(data);
  const fromBody: SessionMaterial = found.inactive ? {} : found;
  return {
    token: fromBody.token ?? (headers.get('X-Session-Token') || undefined),
    deviceId: fromBody.deviceId || headers.get('X-Device-Id') || undefined,
  };
}

/**
 * Finds the session in the reply to a GET or DELETE. The header comes before the body. A refusal and an ended session
 * are ignored.
 */
export function sessionInGetReply({ ok, headers, data }: Pick<ApiReply, 'ok' | 'headers' | 'data'>): SessionMaterial {
  const found = readBody(data);
  if (!ok || found.inactive) return {};
  return { token: headers.get('X-Session-Token') || found.token, deviceId: found.deviceId || undefined };
}
