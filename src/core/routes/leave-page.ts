import { type Href, router } from 'expo-router';
import { NavigationContext } from 'expo-router/react-navigation';
import { useContext } from 'react';
import { APP_ROUTES } from './app-routes';

/** Goes back, or to `fallback` if the app was opened at this page. */
export function leavePage(fallback: Href = APP_ROUTES.appIndex) {
  if (router.canGoBack()) router.back();
  else router.replace(fallback);
}

/** Like `leavePage`, for the end of a write. Does nothing if the user has left the page already. */
export function useLeavePage(fallback?: Href) {
  const navigation = useContext(NavigationContext);
  return () => {
    if (!navigation || navigation.isFocused()) leavePage(fallback);
  };
}
