/*
 * Gives existing functions and cache keys a second name, without wrapping them. A call through
 * either name runs the same function, so a change in the source module reaches both names.
 */
import { queryKeys } from '@/core/cache/query-keys';
import { notificationApi } from '@/core/notifications/notification-api';
import { getNextNotificationsPage } from '@/core/notifications/notification-paging';
import { getNextPage } from '@/core/requests/paging';
import { userApi } from '@/core/session/user-api';
import { getCurrentOrgId } from '@/core/storage/storage';
import { supportRequestDetailQueryKey } from '@/support/queries';

// Other names for functions and cache keys of the app.

export const getNextActivitiesPage = getNextPage;
export const getNextNotificationsOffset = getNextNotificationsPage;
export const getActiveOrgId = getCurrentOrgId;

/**
 * These values are read once, when the module loads.
 */
export const { products: storeList, productsSale: saleList } = queryKeys.store;
export const requestDetail = supportRequestDetailQueryKey;

/**
 * The functions are taken off their object and run without it as `this`, so they must not depend
 * on `this`. The last six keep their own names.
 */
export const {
  login: loginUser,
  signup: signupUser,
  current: fetchCurrentUser,
  update: updateUser,
  sessions: fetchAuthSessions,
  employeePermissions: fetchEmployeePermissions,
  switchOrg,
  switchStore,
  logoutCurrentSession,
  logoutAllSessions,
  revokeSession,
  updateSessionContext,
} = userApi;

export const {
  list: fetchNotifications,
  unreadCount: fetchUnreadNotificationsCount,
  markAsRead: markNotificationAsRead,
  markAllAsRead: markAllNotificationsAsRead,
  preferences: fetchNotificationPreferences,
  savePreferences: saveNotificationPreferences,
  registerPushToken,
  unregisterPushToken,
  unregisterPushTokenBySession,
} = notificationApi;
