import { usePathname } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { openAbove } from '@/core/routes/go-to';

/** While the app is locked, every other page leads back to the unlock page. */
export function StayLocked() {
  const pathname = usePathname();
  const showUnlockPage = useEffectEvent(() => openAbove(APP_ROUTES.orgUnlock));
  useEffect(() => {
    if (pathname !== APP_ROUTES.orgUnlock) showUnlockPage();
  }, [pathname]);
  return null;
}
