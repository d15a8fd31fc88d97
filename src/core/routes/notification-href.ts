import type { Href } from 'expo-router';
import { isRecord } from '@/core/is-record';
import { isPermissionSafeNotificationRoute, withoutGroups } from './route-rules';

/** The employee area is not in use: its layout redirects from each of its pages. */
const isParked = (path: string) => /^\/employee(\/|$)/.test(withoutGroups(path));

/** The address that a notification opens, or null if notifications may not open that page. */
export function notificationHref(route: unknown, params?: unknown): Href | null {
  if (!isPermissionSafeNotificationRoute(route)) return null;
  const pathname = route.trim();
  if (isParked(pathname)) return null;
  return (isRecord(params) && Object.keys(params).length ? { pathname, params } : pathname) as Href;
}
