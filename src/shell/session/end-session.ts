import type { QueryClient } from '@tanstack/react-query';
import { purgeAllTenantState } from '@/core/cache/query-cache';
import { forgetDisplaySettings } from '@/core/display-settings';
import { clearSessionToken, setRequestOrganization } from '@/core/requests/session';
import { clearCachedUser } from '@/core/session/cached-user';
import { oweFarewell } from '@/core/session/farewells';
import { finishOwedSignOut } from '@/core/session/owed-sign-out';
import { removeStorage } from '@/core/storage/storage';

/**
 * Removes everything of the user from the device. Each step runs whatever became of the one before, since a
 * step left out would leave the account open for the next person; the first failure is passed on at the end.
 */
export async function forgetUser(queryClient: QueryClient): Promise<void> {
  setRequestOrganization(null);
  const steps = [
    oweFarewell,
    () => removeStorage('currentOrgId'),
    () => removeStorage('activeOrgId'),
    clearSessionToken,
    clearCachedUser,
    forgetDisplaySettings,
    () => purgeAllTenantState(queryClient),
  ];
  await runAll(steps);
}

type Goodbyes = { signOut: () => Promise<unknown>; tellBackend: () => Promise<unknown> };

/** Ends the session on the device and at both services, within a bounded time whichever of them answers. */
export async function endSession(queryClient: QueryClient, { signOut, tellBackend }: Goodbyes): Promise<void> {
  // Forgotten first: once the service has signed them out, no owed sign-out keeps a start from showing their business.
  const service = clearCachedUser().then(() => finishOwedSignOut(signOut));
  service.catch(() => undefined);
  await runAll([() => forgetUser(queryClient), tellBackend, () => service]);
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
