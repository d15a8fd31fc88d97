import { useEffect, useEffectEvent, useState } from 'react';
import { subscribeForbidden } from '@/core/requests/transport';
import { useLocalAuth } from '@/core/session/auth-context';
import { onActivityChange } from '@/device/app-activity';

const MINUTE_MS = 60_000;

/**
 * Reloads the user when the app comes to the front, and after a 403, once a minute at most: another phone may have
 * switched, or they may have lost a permission, a store or their job.
 */
export function useFreshUser() {
  const { refetchUser, isAppLocked } = useLocalAuth();
  const [returns, setReturns] = useState(0);
  useEffect(() => onActivityChange((activity) => activity === 'active' && setReturns((count) => count + 1)), []);
  const refresh = useEffectEvent(() => void refetchUser({ quiet: 'all' }).catch(() => undefined));
  useEffect(() => {
    if (returns && !isAppLocked) refresh();
  }, [returns, isAppLocked]);
  useEffect(() => {
    let refreshedAt = 0;
    return subscribeForbidden(() => {
      if (Date.now() - refreshedAt < MINUTE_MS) return;
      refreshedAt = Date.now();
      refresh();
    });
  }, []);
}
