import type { QueryClient } from '@tanstack/react-query';
import { purgeAllTenantState } from '@/core/cache/query-cache';
import { forgetDisplaySettings } from '@/core/display-settings';
import { clearSessionToken, setRequestOrganization } from '@/core/requests/session';
import { clearCachedUser } from '@/core/session/cached-user';
import { finishOwedSignOut } from '@/core/session/owed-sign-out';
import { prepareBackendLogout } from '@/core/session/sign-out-calls';
import { removeStorage } from '@/core/storage/storage';

/**
 * Removes all data of the user from the device. A step that fails doesn't stop the others, which would leave the
 * account open for the next person. Throws the first error at the end.
 */
export async function forgetUser(queryClient: QueryClient): Promise<void> {
  setRequestOrganization(null);
  await runAll([
    () => removeStorage('currentOrgId'),
    () => removeStorage('activeOrgId'),
    clearSessionToken,
    clearCachedUser,
    forgetDisplaySettings,
    () => purgeAllTenantState(queryClient),
  ]);
}

/** Signs out on the device, at the backend and at the sign-in service, even if one of them doesn't answer. */
export async function endSession(queryClient: QueryClient, signOut: () => Promise<unknown>): Promise<void> {
  const logOutOfBackend = await prepareBackendLogout();
  // First, so that an app that is closed now doesn't open the business at its next start.
  await clearCachedUser();
  await runAll([() => forgetUser(queryClient), () => finishOwedSignOut(signOut), logOutOfBackend]);
}

async function runAll(steps: (() => Promise<unknown>)[]): Promise<void> {
  const results = await Promise.allSettled(steps.map((step) => step()));
  const failure = results.find(({ status }) => status === 'rejected') as PromiseRejectedResult | undefined;
  if (failure) throw failure.reason;
}
