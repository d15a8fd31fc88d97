import { act, renderHook, waitFor } from '@testing-library/react-native';
import { notificationApi } from './notification-api';
import { useNotificationBootstrap } from './use-notification-bootstrap';

const mockGetToken = jest.fn<Promise<string>, []>();
jest.mock('@/device/sign-in-service', () => ({ useSignInSession: () => ({ getToken: mockGetToken }) }));
const register = jest.spyOn(notificationApi, 'registerPushToken').mockResolvedValue();

const workspace = { enabled: true, userId: 1, orgId: 11, storeId: 21 };

test.each([
  ['registers a device whose user is there', false, 1],
  ['leaves off the list who signed out while the registration was being prepared', true, 0],
])('%s', async (_name, hasLeft, registrations) => {
  register.mockClear();
  let letGo = (_token: string) => {};
  mockGetToken.mockReset().mockReturnValue(
    new Promise((resolve) => {
      letGo = resolve;
    }),
  );
  const { unmount } = await renderHook(() => useNotificationBootstrap(workspace));
  await waitFor(() => expect(mockGetToken).toHaveBeenCalled());
  if (hasLeft) await unmount();
  await act(async () => letGo('token'));
  expect(register).toHaveBeenCalledTimes(registrations);
});
