import { createBackend, openPage } from '@/testing/open-page';
import { openSession } from '../../../dev-backend/auth/sessions';
import { describeSession, PrivacySection } from './active-sessions';

test('after one device could not be signed out, the others still are, and the failure is shown', async () => {
  const backend = createBackend();
  const { sessions, users } = backend.data;
  const owner = users.find(({ email }) => email === 'owner@acme.example')?.id ?? 0;
  const [phone] = ['Phone', 'Tablet', 'Till'].map((name) => {
    const headers = new Headers({ 'x-device-name': name });
    return openSession(backend.data, owner, name, headers, backend.clock()).row;
  });
  const path = `/auth/sessions/${phone?.id}/revoke`;
  backend.setFaults([{ method: 'POST', path, status: 400, body: { detail: 'Not now.' } }]);

  const app = await openPage(PrivacySection, { as: 'owner', backend });
  await app.press(/^Active Sessions/);
  await app.press('Sign out other devices');
  await app.press('Sign out others');
  await app.see('Not now.');
  const open = sessions.filter(({ ended_at }) => !ended_at);
  expect(open.map(({ device_name }) => device_name)).toEqual(['Phone', expect.anything()]);
  await app.see('Phone');
});

test.each([
  [
    { device_info: { device_name: 'Till', device_model: 'A14', location: 'Lagos', user_agent: 'x' } },
    'Till (A14)',
    'Lagos',
  ],
  [{ device_info: { device_model: 'A14', user_agent: 'Android 14' } }, 'A14', 'Android 14'],
  [{ device_info: null as never }, 'Session #7', 'Unknown device'],
])('%j is "%s" in "%s"', (session, title, place) => {
  const known = { title, place, lastActive: 'Activity time unavailable', isCurrent: false };
  expect(describeSession({ id: 7, ...session })).toEqual({ id: 7, ...known });
});
