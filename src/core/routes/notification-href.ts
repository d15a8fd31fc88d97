import type { Href } from 'expo-router';
import { isRecord } from '@/core/is-record';
import { isPermissionSafeNotificationRoute, withoutGroups } from './route-rules';

/** The employee area is parked as a whole: its layout leads away from every page in it. */
const isParked = (path: string) => /^\/employee(\/|$)/.test(withoutGroups(path));

/** Where a notification leads, if that is a page which it may open. */
export function notificationHref(route: unknown, params?: unknown): Href | null {
  if (!isPermissionSafeNotificationRoute(route)) return null;
  const pathname = route.trim();
  if (isParked(pathname)) return null;
  return (isRecord(params) && Object.keys(params).length ? { pathname, params } : pathname) as Href;
}
