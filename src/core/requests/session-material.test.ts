import { sessionInGetReply, sessionInPostReply } from './session-material';

const HEADER = 'header-session-token';
const BODY = 'body-session-token-1';

test.each([
  ['a token in both places', { session: { token: BODY, device_id: 4 } }, [BODY, '4'], [HEADER, '4']],
  ['a session inside the user', { user: { id: 1, session: { session_token: BODY } } }, [BODY, 'dev'], [HEADER]],
  ['an ended session', { session: { is_active: false, token: BODY, device_id: 4 } }, [HEADER, 'dev'], []],
  ['a token too short', { session_token: 'short' }, [HEADER, 'dev'], [HEADER]],
  ['a push token', { session_token: 'ExponentPushToken[abcdefgh]' }, [HEADER, 'dev'], [HEADER]],
  ['the token of something else', { token: 'invitation-token-123' }, [HEADER, 'dev'], [HEADER]],
  ['no JSON', 'Saved.', [HEADER, 'dev'], [HEADER]],
])('%s', (_, data, afterPost, afterGet) => {
  const headers = new Headers({ 'X-Session-Token': HEADER, 'X-Device-Id': 'dev' });
  const reply = { ok: true, headers, data };
  expect(sessionInPostReply(reply)).toEqual({ token: afterPost[0], deviceId: afterPost[1] });
  expect(sessionInGetReply(reply)).toEqual({ token: afterGet[0], deviceId: afterGet[1] });
  expect(sessionInGetReply({ ...reply, ok: false })).toEqual({});
});
