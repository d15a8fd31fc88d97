import { randomUUID } from 'node:crypto';
import type { AuthSession } from '@/records/user';
import type { Data } from '../core/data';
import { dayMs } from '../core/days';
import { Refusal, refusal } from '../core/refusal';
import type { SessionRow } from './rows';

const lifetimeMs = 30 * dayMs;
const renewAfterMs = 30 * 60 * 1000;

export function bearerToken(headers: Headers): string | null {
  return /^Bearer (\S+)$/.exec(headers.get('authorization') ?? '')?.[1] ?? null;
}

function issueToken(session: SessionRow, now: number): string {
  const token = `session_${randomUUID().replaceAll('-', '')}`;
  session.tokens.push({ token, issued_at: now });
  return token;
}

/** The session of a call. After half an hour, `renewedToken` replaces the token that the call brought. */
export function sessionOf(data: Data, headers: Headers, now: number) {
  const token = headers.get('x-session-token') ?? bearerToken(headers);
  const row = data.sessions.find(({ tokens }) => tokens.some((issued) => issued.token === token));
  if (!row || Date.parse(row.expires_at) <= now) {
    throw refusal(401, 'Your session has ended. Please sign in again.');
  }
  if (row.ended_at) throw new Refusal(401, { detail: 'This device was signed out.', session: { is_active: false } });
  row.last_seen_at = new Date(now).toISOString();
  const newest = row.tokens.at(-1);
  const current = newest && now - newest.issued_at <= renewAfterMs ? newest.token : issueToken(row, now);
  return { row, renewedToken: current === token ? undefined : current };
}

/** Opens a session for a device. Each sign-in has one session, however often the app exchanges its token. */
export function openSession(data: Data, user: number, signInSession: string, headers: Headers, now: number) {
  const at = new Date(now).toISOString();
  const device = {
    device_name: headers.get('x-device-name') ?? '',
    device_model: headers.get('x-device-model') ?? '',
    location: headers.get('x-device-location') ?? '',
    user_agent: headers.get('x-device-os') ?? headers.get('user-agent') ?? '',
    last_seen_at: at,
    expires_at: new Date(now + lifetimeMs).toISOString(),
  };
  const known = data.sessions.find(
    (session) => session.user === user && session.sign_in_session === signInSession && !session.ended_at,
  );
  const row = known
    ? data.sessions.update(known.id, device)
    : data.sessions.insert({
        user,
        sign_in_session: signInSession,
        tokens: [],
        device_id: `device_${randomUUID().slice(0, 8)}`,
        created_at: at,
        ended_at: null,
        ...device,
      });
  return { row, token: issueToken(row, now) };
}

export function sessionRecord(session: SessionRow, current: SessionRow): AuthSession {
  return {
    id: session.id,
    device_info: {
      device_name: session.device_name,
      device_model: session.device_model,
      location: session.location,
      user_agent: session.user_agent,
    },
    is_current: session === current,
    last_seen_at: session.last_seen_at,
    created_at: session.created_at,
  };
}
