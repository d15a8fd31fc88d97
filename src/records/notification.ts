export type NotificationPriority = 'critical' | 'high' | 'normal' | 'low';

/** One item of the inbox. */
export interface AppNotification {
  id: number | string;
  /** What happened: "sale.created", "low_stock" … */
  type: string;
  title?: string | null;
  body?: string | null;
  /** Absent counts as normal. */
  priority?: NotificationPriority | null;
  /** None: it is unread. */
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
  /** By notification type; an absent one counts as on. */
  types: Record<string, boolean>;
}

/** What the backend keeps about a phone that receives push notifications. */
export interface PushTokenRegistration {
  token: string;
  platform: string;
  app_version?: string;
  organization_id: number | null;
  store_id: number | null;
  device_name?: string;
}
