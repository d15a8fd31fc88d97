import { router, usePathname } from 'expo-router';
import { useEffect } from 'react';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { isOverSignedInArea } from '@/core/routes/open-pages';

/** While the app is locked, every other page leads back to the unlock page. */
export function StayLocked() {
  const pathname = usePathname();
  useEffect(() => {
    if (pathname === APP_ROUTES.orgUnlock) return;
    if (isOverSignedInArea()) router.dismissTo(APP_ROUTES.orgUnlock);
    else goTo(APP_ROUTES.orgUnlock);
  }, [pathname]);
  return null;
}
