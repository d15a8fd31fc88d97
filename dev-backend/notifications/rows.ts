import type { AppNotification, NotificationPreferences, PushTokenRegistration } from '@/records/notification';
import type { Collection } from '../core/collection';

export interface NotificationRow extends AppNotification {
  id: number;
  user: number;
}

export interface NotificationPreferencesRow extends NotificationPreferences {
  id: number;
  user: number;
}

interface PushTokenRow extends PushTokenRegistration {
  id: number;
  user: number;
}

declare module '../core/data' {
  interface Collections {
    notifications: Collection<NotificationRow>;
    notificationPreferences: Collection<NotificationPreferencesRow>;
    pushTokens: Collection<PushTokenRow>;
  }
  interface PathRows {
    notification: NotificationRow;
  }
}
