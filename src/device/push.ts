import {
  AndroidImportance,
  addNotificationResponseReceivedListener,
  addPushTokenListener,
  getDevicePushTokenAsync,
  getExpoPushTokenAsync,
  getLastNotificationResponse,
  getPermissionsAsync,
  type NotificationResponse,
  requestPermissionsAsync,
  setNotificationChannelAsync,
  setNotificationHandler,
} from 'expo-notifications';

/** A tap on a notification: `id` tells one tap from another, `data` is what the notification carried. */
export type NotificationTap = { id: string; data: Record<string, unknown> };

const tapOf = ({ notification, actionIdentifier }: NotificationResponse): NotificationTap => ({
  id: `${notification.request.identifier}:${notification.date}:${actionIdentifier}`,
  data: notification.request.content.data ?? {},
});

/** The name under which the phone's settings list them; `app.config.ts` says that they go there. */
const openChannel = () =>
  setNotificationChannelAsync('business', { name: 'Sales, stock and team', importance: AndroidImportance.HIGH });

/** The device's own token, from which the one that the backend gets is made. */
let deviceToken: string | null = null;

export const push = {
  /** What arrives while the app is in front shows as a banner and in the list, silently. */
  showInForeground(): void {
    setNotificationHandler({
      handleNotification: async () => ({
        shouldShowBanner: true,
        shouldShowList: true,
        shouldPlaySound: false,
        shouldSetBadge: false,
      }),
    });
  },
  permission: async (): Promise<string> => (await getPermissionsAsync()).status,
  async requestPermission(): Promise<string> {
    // Android asks nobody before there is a channel.
    await openChannel();
    return (await requestPermissionsAsync()).status;
  },
  async getToken(projectId: string | null): Promise<string | null> {
    await openChannel();
    const devicePushToken = await getDevicePushTokenAsync();
    deviceToken = devicePushToken.data;
    return (await getExpoPushTokenAsync({ devicePushToken, ...(projectId && { projectId }) })).data || null;
  },
  onTokenChange(listener: () => void): () => void {
    const subscription = addPushTokenListener(({ data }) => {
      // Asking for the token reports it as well. A listener that asks would then be called for ever.
      if (data === deviceToken) return;
      deviceToken = data;
      listener();
    });
    return () => subscription.remove();
  },
  onTap(listener: (tap: NotificationTap) => void): () => void {
    const subscription = addNotificationResponseReceivedListener((response) => listener(tapOf(response)));
    return () => subscription.remove();
  },
  /** The tap that opened the app, if one did. */
  lastTap(): NotificationTap | null {
    const response = getLastNotificationResponse();
    return response ? tapOf(response) : null;
  },
};
