import { saveSessionToken } from '@/core/requests/session';
import { notificationApi } from './notification-api';

test('a removal never overtakes the registration it removes', async () => {
  await saveSessionToken('session-token');
  const arrived: (string | undefined)[] = [];
  globalThis.fetch = jest.fn(async (_url, init) => {
    if (init?.method === 'POST') await new Promise((resolve) => setTimeout(resolve, 30));
    arrived.push(init?.method);
    return new Response(null, { status: 204 });
  });
  void notificationApi.registerPushToken({ token: 'phone' } as never, 'credential');
  await notificationApi.unregisterPushTokenBySession('phone');
  expect(arrived).toEqual(['POST', 'DELETE']);
});
