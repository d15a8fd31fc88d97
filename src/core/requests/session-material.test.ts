import { sessionInReadReply, sessionInWriteReply } from './session-material';

const HEADER = 'header-session-token';
const BODY = 'body-session-token-1';

test.each([
  ['a token in both places', { session: { token: BODY, device_id: 4 } }, [BODY, '4'], [HEADER, '4']],
  ['a session inside the user', { user: { id: 1, session: { session_token: BODY } } }, [BODY, 'dev'], [HEADER]],
  ['an ended session', { session: { is_active: false, token: BODY, device_id: 4 } }, [HEADER, 'dev'], []],
  ['a token too short', { session_token: 'short' }, [HEADER, 'dev'], [HEADER]],
  ['a push token', { session_token: 'ExponentPushToken[abcdefgh]' }, [HEADER, 'dev'], [HEADER]],
  ['the token of something else', { token: 'invitation-token-123' }, [HEADER, 'dev'], [HEADER]],
  ['no JSON', undefined, [HEADER, 'dev'], [HEADER]],
])('%s', (_, body, written, read) => {
  const headers: Record<string, string> = { 'X-Session-Token': HEADER, 'X-Device-Id': 'dev' };
  const reply = { header: (name: string) => headers[name] ?? null, body };
  expect(sessionInWriteReply(reply)).toEqual({ token: written[0], deviceId: written[1] });
  expect(sessionInReadReply(reply)).toEqual({ token: read[0], deviceId: read[1] });
});
