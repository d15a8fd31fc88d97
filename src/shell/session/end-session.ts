import type { QueryClient } from '@tanstack/react-query';
import { purgeAllTenantState } from '@/core/cache/query-cache';
import { unregisterPushTokenBySession } from '@/core/notifications/notification-api';
import { readPushSetup, savePushSetup } from '@/core/notifications/push-setup';
import { clearSessionToken, setRequestOrganization } from '@/core/requests/session';
import { clearCachedUser } from '@/core/session/cached-user';
import { finishOwedSignOut, SIGN_OUT_LIMIT_MS } from '@/core/session/owed-sign-out';
import { logoutCurrentSession } from '@/core/session/user-api';
import { removeStorage } from '@/core/storage/storage';
import { withTimeLimit } from '@/core/with-time-limit';

const PUSH_LIMIT_MS = 3000;

/** Stops the business's notifications on this phone, while the session can still ask for it. */
export async function dropPushToken(): Promise<void> {
  const { token, permission } = await readPushSetup();
  if (!token) return;
  await withTimeLimit(unregisterPushTokenBySession(token), PUSH_LIMIT_MS).catch(() => undefined);
  await savePushSetup({ token: null, permission });
}

/**
 * Removes everything of the user from the device. Each step runs whatever became of the one before, since a
 * step left out would leave the account open for the next person; the first failure is passed on at the end.
 */
export async function forgetUser(queryClient: QueryClient): Promise<void> {
  setRequestOrganization(null);
  const steps = [
    () => removeStorage('currentOrgId'),
    () => removeStorage('activeOrgId'),
    clearSessionToken,
    clearCachedUser,
    () => purgeAllTenantState(queryClient),
  ];
  await runAll(steps);
}

/** Ends the session at both services and on the device, within a bounded time whichever of them answers. */
export async function endSession(queryClient: QueryClient, signOut: () => Promise<unknown>): Promise<void> {
  const backend = withTimeLimit(logoutCurrentSession(), SIGN_OUT_LIMIT_MS).catch(() => undefined);
  // Forgotten first: once the service has signed them out, no owed sign-out keeps a start from showing their business.
  const service = clearCachedUser().then(() => finishOwedSignOut(signOut));
  service.catch(() => undefined);
  await runAll([() => backend, () => service, () => forgetUser(queryClient)]);
}

async function runAll(steps: (() => Promise<unknown>)[]): Promise<void> {
  const failures: unknown[] = [];
  for (const step of steps) {
    try {
      await step();
    } catch (error) {
      failures.push(error);
    }
  }
  if (failures.length) throw failures[0];
}
