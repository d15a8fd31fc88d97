import type { Data } from '../core/data';
import { notFound, refusal } from '../core/refusal';
import { get, post } from '../core/route';
import type { SignInService } from '../sign-in-service/service';
import { createUser } from '../users/accounts';
import { authUser } from '../users/records';
import type { SessionRow } from '../users/rows';
import { bearerToken, openSession, sessionRecord } from './sessions';

export function authRoutes(signInService: SignInService, clock: () => number) {
  /** The sign-in service's session ends too, or the device would fetch itself a new one at its next call. */
  function endSession(data: Data, session: SessionRow, now: string) {
    data.sessions.update(session.id, { ended_at: now });
    signInService.endSession(session.sign_in_session);
  }

  const openSessions = (data: Data, user: number) =>
    data.sessions.filter((session) => session.user === user && !session.ended_at);

  return [
    post('/auth/login', { access: 'public' }, ({ data, headers, now }) => {
      const token = bearerToken(headers);
      const identity = token && signInService.verifyToken(token);
      if (!identity) throw refusal(401, 'The sign-in could not be verified. Please sign in again.');
      const account = signInService.userByEmail(identity.email);
      const user =
        data.users.find(({ email }) => email === identity.email) ??
        createUser(data, {
          email: identity.email,
          first_name: account?.firstName ?? '',
          last_name: account?.lastName ?? '',
          date_joined: now,
        });
      const session = openSession(data, user.id, identity.sessionId, headers, clock());
      return Response.json(
        {
          user: authUser(data, user),
          session: {
            token: session.token,
            device_id: session.row.device_id,
            is_active: true,
            expires_at: session.row.expires_at,
          },
        },
        { headers: { 'X-Session-Token': session.token, 'X-Device-Id': session.row.device_id } },
      );
    }),

    post('/auth/logout', { access: 'user', anyOrganization: true }, ({ data, session, now }) => {
      // The app signs out of the sign-in service itself, as its last step.
      data.sessions.update(session.id, { ended_at: now });
    }),

    post('/auth/logout-all', { access: 'user', anyOrganization: true }, ({ data, user, now }) => {
      for (const session of openSessions(data, user.id)) endSession(data, session, now);
    }),

    get('/auth/sessions', { access: 'user', anyOrganization: true }, ({ data, user, session }) =>
      openSessions(data, user.id)
        .sort((a, b) => b.last_seen_at.localeCompare(a.last_seen_at))
        .map((row) => sessionRecord(row, session)),
    ),

    post(
      '/auth/sessions/:sessionId/revoke',
      { access: 'user', anyOrganization: true },
      ({ data, user, params, now }) => {
        const session = data.sessions.get(params.sessionId);
        if (session?.user !== user.id) throw notFound('Session');
        endSession(data, session, now);
      },
    ),
  ];
}
