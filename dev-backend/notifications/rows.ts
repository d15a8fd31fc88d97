import type { AppNotification, NotificationPreferences, PushTokenRegistration } from '@/records/notification';

export interface NotificationRow extends AppNotification {
  id: number;
  user: number;
}

export interface NotificationPreferencesRow extends NotificationPreferences {
  id: number;
  user: number;
}

export interface PushTokenRow extends PushTokenRegistration {
  id: number;
  user: number;
}
