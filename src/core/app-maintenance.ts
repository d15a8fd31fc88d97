import type { QueryClient } from '@tanstack/react-query';
import { useRef, useState } from 'react';
import { queryKeys } from '@/core/cache/query-keys';
import { QUERY_CACHE_STORAGE_KEY, removeStorage } from '@/core/storage/storage';
import { updates } from '@/device/updates';

const KEPT_ROOTS: unknown[] = ['auth', 'app-settings'];

/** Removes the backend's data from the device. The user record stays, since removing it would close the open pages. */
export async function clearLocalAppCache({ queryClient }: { queryClient: QueryClient }): Promise<void> {
  const isCleared = ({ queryKey }: { queryKey: readonly unknown[] }) => !KEPT_ROOTS.includes(queryKey[0]);
  await queryClient.cancelQueries();
  await removeStorage(QUERY_CACHE_STORAGE_KEY);
  queryClient.removeQueries({ type: 'inactive', predicate: isCleared });
  // Open pages reload their data. Removing it would close their forms, and what was typed would be lost.
  void queryClient.invalidateQueries({ predicate: isCleared });
  await Promise.allSettled([
    queryClient.invalidateQueries({ queryKey: queryKeys.auth.index }),
    queryClient.invalidateQueries({ queryKey: queryKeys.appSettings }),
  ]);
}

type AppUpdateResult = { status: 'unavailable' | 'up-to-date' | 'ready'; message: string };

async function checkForAppUpdate(): Promise<AppUpdateResult> {
  if (!updates.isEnabled) {
    return { status: 'unavailable', message: 'Updates are not available in this build.' };
  }
  if (!(await updates.isNewerAvailable())) {
    return { status: 'up-to-date', message: 'You already have the latest version.' };
  }
  await updates.download();
  return { status: 'ready', message: 'An update has been downloaded and is ready to install.' };
}

export const reloadToApplyAppUpdate = () => updates.restart();

export function useAppUpdateCheck() {
  const [isChecking, setIsChecking] = useState(false);
  const [lastResult, setLastResult] = useState<AppUpdateResult>();
  const isRunning = useRef(false);

  const checkForUpdates = async (): Promise<AppUpdateResult | undefined> => {
    if (isRunning.current) return undefined;
    isRunning.current = true;
    setIsChecking(true);
    const result = await checkForAppUpdate().finally(() => {
      isRunning.current = false;
      setIsChecking(false);
    });
    setLastResult(result);
    return result;
  };
  return { isChecking, lastResult, checkForUpdates };
}
