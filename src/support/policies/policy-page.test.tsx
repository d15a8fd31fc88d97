import { getSessionToken } from '@/core/requests/session';
import { settings } from '@/device/settings';
import { createBackend, openApp } from '@/testing/open-page';

test('a separate policy server gets no session, and cannot replace it', async () => {
  jest.replaceProperty(settings, 'policiesUrl', 'https://policies.example/api/policies');
  const backend = createBackend();
  const session = { token: 'a-token-of-somebody-else', device_id: 5 };
  const body = { content: '## Fair play\nFor **everybody**.', session };
  backend.setFaults([{ path: '/policies/terms', status: 200, body }]);
  const app = await openApp('/org/policy/terms', { as: 'owner', backend });
  await app.see('Fair play');
  await app.see('Terms of Service');
  const headers = backend.calls.find(({ path }) => path === '/policies/terms')?.headers ?? {};
  expect(Object.keys(headers).filter((name) => /^x-|authorization/.test(name))).toEqual([]);
  expect(await getSessionToken()).not.toBe(session.token);
  expect(backend.calls.some((call) => call.headers['x-session-token'])).toBe(true);
});

test('an unknown policy is not requested', async () => {
  const app = await openApp('/org/policy/Terms', { as: 'owner' });
  await app.see('Policy not found');
  expect(app.asked().filter((call) => call.includes('/policies/'))).toEqual([]);
});
