export type NotificationPriority = 'critical' | 'high' | 'normal' | 'low';

/** A notification in the inbox. */
export interface AppNotification {
  id: number | string;
  /** The event: "sale.created", "low_stock" … */
  type: string;
  title?: string | null;
  body?: string | null;
  /** "normal" if missing. */
  priority?: NotificationPriority | null;
  /** Missing if the notification is unread. */
  read_at?: string | null;
  created_at: string;
  /** The page that a tap opens. */
  payload?: { route?: string | null; params?: Record<string, unknown> | null } | null;
}

export interface NotificationPreferences {
  mute_all: boolean;
  quiet_hours_enabled: boolean;
  quiet_hours_start: string | null;
  quiet_hours_end: string | null;
  channels: { in_app: boolean; push: boolean; email: boolean };
  /** By type of notification. A missing type is on. */
  types: Record<string, boolean>;
}

/** A phone that receives push notifications. */
export interface PushTokenRegistration {
  token: string;
  platform: string;
  app_version?: string;
  organization_id: number | null;
  store_id: number | null;
  device_name?: string;
}
