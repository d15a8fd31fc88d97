import { getStorage, setStorage } from '@/core/storage/storage';

const PUSH_SETUP_STORAGE_KEY = 'notificationPushSetup';

/** The device's registration for push notifications, as stored on the device. */
export type NotificationPushSetup = { token: string | null; permission: string };

export async function readPushSetup(): Promise<NotificationPushSetup> {
  const stored = await getStorage<Partial<NotificationPushSetup>>(PUSH_SETUP_STORAGE_KEY);
  return { token: stored?.token ?? null, permission: stored?.permission || 'undetermined' };
}

export const savePushSetup = (setup: NotificationPushSetup) => setStorage(PUSH_SETUP_STORAGE_KEY, setup);
