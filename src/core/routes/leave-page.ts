import { type Href, router } from 'expo-router';
import { NavigationContext } from 'expo-router/react-navigation';
import { useContext } from 'react';
import { APP_ROUTES } from './app-routes';

/** Goes back, or to `otherwise` if the app was opened at this page. */
export function leavePage(otherwise: Href = APP_ROUTES.appIndex) {
  if (router.canGoBack()) router.back();
  else router.replace(otherwise);
}

/** Like `leavePage`, for the end of a write. Does nothing if the user has left the page already. */
export function useLeavePage(otherwise?: Href) {
  const navigation = useContext(NavigationContext);
  return () => {
    if (!navigation || navigation.isFocused()) leavePage(otherwise);
  };
}
