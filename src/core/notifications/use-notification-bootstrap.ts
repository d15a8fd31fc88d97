import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { withSystemPrompt } from '@/core/lock/foreground-lock';
import { buildStableRequestKey } from '@/core/requests/single-flight';
import { getDeviceInfo } from '@/device/device-info';
import { push } from '@/device/push';
import { useSignInSession } from '@/device/sign-in-service';
import { notificationApi } from './notification-api';
import { type NotificationPushSetup, readPushSetup, savePushSetup } from './push-setup';

type Id = number | null | undefined;
type Workspace = { enabled: boolean; userId: Id; orgId: Id; storeId: Id };

/** Notifications also show while the app is open. */
const ensureNotificationHandler = () => push.showInForeground();

/** Registers this device for push notifications of the workspace. Without a workspace, it is removed from the list. */
function usePushRegistration({ enabled, userId, orgId, storeId }: Workspace) {
  const { getToken } = useSignInSession();
  const [setup, setSetup] = useState<NotificationPushSetup>();
  /** The last registration that was sent; empty after a failure or a removal. */
  const registered = useRef('');
  /** The running removal of this device from the list. */
  const removal = useRef<Promise<void>>(undefined);

  useEffect(() => {
    ensureNotificationHandler();
    void readPushSetup().then(setSetup);
  }, []);

  const register = async (token: string, isCurrent: () => boolean) => {
    const key = buildStableRequestKey('notifications:push-token', [userId, orgId, storeId, token]);
    if (registered.current === key) return;
    registered.current = key;
    const { appVersion, deviceName } = getDeviceInfo();
    const send = async () => {
      const credential = await getToken();
      // If the user has signed out meanwhile, the device must stay off the list.
      if (!credential || !isCurrent()) return false;
      const registration = {
        token,
        platform: 'android',
        app_version: appVersion || undefined,
        organization_id: orgId ?? null,
        store_id: storeId ?? null,
        device_name: deviceName || undefined,
      };
      await notificationApi.registerPushToken(registration, credential);
      return true;
    };
    const isSent = await send().catch(() => false);
    // Sent again when the workspace or the token changes.
    if (!isSent && registered.current === key) registered.current = '';
  };

  const saveAndRegister = useEffectEvent(async (next: NotificationPushSetup, isCurrent: () => boolean) => {
    setSetup(next);
    await savePushSetup(next);
    if (next.token) await register(next.token, isCurrent);
  });

  const isActive = enabled && Boolean(userId) && setup !== undefined;
  // biome-ignore lint/correctness/useExhaustiveDependencies: another workspace is another registration
  useEffect(() => {
    if (!isActive) return;
    let isOpen = true;
    const isCurrent = () => isOpen;

    const registerToken = async () => {
      const token = await push.getToken(getDeviceInfo().pushProjectId);
      if (isOpen) await saveAndRegister({ token, permission: 'granted' }, isCurrent);
    };
    const setUp = async () => {
      let permission = await push.permission();
      if (permission !== 'granted') permission = await withSystemPrompt(push.requestPermission);
      // Removing the device now would undo the registration that has just been made.
      await removal.current;
      if (!isOpen) return;
      if (permission === 'granted') await registerToken();
      else await saveAndRegister({ token: null, permission }, isCurrent);
    };
    setUp().catch(() => undefined);
    const stopListening = push.onTokenChange(() => void registerToken().catch(() => undefined));
    return () => {
      isOpen = false;
      stopListening();
    };
  }, [isActive, userId, orgId, storeId]);

  useEffect(() => {
    if (enabled || !setup?.token || !registered.current) return;
    const { token, permission } = setup;
    registered.current = '';
    setSetup({ token: null, permission });
    // Offline, the device stays on the list until the user signs out.
    const leaveList = async () => {
      const isRemoved = await notificationApi.unregisterPushTokenBySession(token);
      if (isRemoved) await savePushSetup({ token: null, permission });
    };
    removal.current = leaveList();
  }, [enabled, setup]);

  return setup;
}

export function useNotificationBootstrap(workspace: Workspace) {
  const setup = usePushRegistration(workspace);
  return {
    pushToken: setup?.token ?? null,
    permissionStatus: setup?.permission ?? 'undetermined',
  };
}
