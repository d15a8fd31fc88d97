import type { Href } from 'expo-router';
import { isRecord } from '@/core/is-record';
import { APP_ROUTES } from './app-routes';
import { isBuilt } from './is-built';
import { isPermissionSafeNotificationRoute } from './route-rules';

/** A path as the user sees it. Backends also name the router's groups: "/(app)/(root)/org/store". */
export const withoutGroups = (path: string) => path.replace(/\/\([^/]*\)/g, '');

/** Whether an address leads to a page that is still to come: "/org/wallet/transactions/7" is one by its name. */
function isToCome(address: string): boolean {
  const path = withoutGroups(address.replace(/[?#].*/, ''));
  const pages = Object.values(APP_ROUTES);
  const steps = path.split('/');
  const fits = (page: string) => {
    const names = withoutGroups(page).split('/');
    return names.length === steps.length && names.every((name, index) => name === steps[index] || name.startsWith('['));
  };
  const page = pages.find((one) => withoutGroups(one) === path) ?? pages.find(fits);
  return page !== undefined && !isBuilt(page);
}

/** Where a notification leads, if that is a page which it may open. */
export function notificationHref(route: unknown, params?: unknown): Href | null {
  if (!isPermissionSafeNotificationRoute(route)) return null;
  const pathname = route.trim();
  if (isToCome(pathname)) return null;
  return (isRecord(params) && Object.keys(params).length ? { pathname, params } : pathname) as Href;
}
