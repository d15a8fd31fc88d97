import { Redirect, Stack, usePathname } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { Portal } from 'react-native-paper';
import { AIChatFAB } from '@/ai/ai-chat-fab';
import { useAppSettings } from '@/core/display-settings';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { allowedAreas } from '@/core/routes/route-rules';
import { useLocalAuth } from '@/core/session/auth-context';
import { AppColumn } from '@/design/page/above-navigation-bar';
import { useTheme } from '@/design/theme/use-theme';
import { Starting } from './starting';
import { useAfterSwitch } from './use-after-switch';
import { useAreaGuards } from './use-area-guards';
import { useFreshUser } from './use-fresh-user';
import { useOutsidePages } from './use-outside-pages';
import { useTappedNotification } from './use-tapped-notification';
import { SiteProvider } from './workspace/site-provider';

/** The signed-in area: the onboarding and the workspace. Users who are not signed in go to the sign-in page. */
export function AppLayout() {
  const session = useLocalAuth();
  const { isLoading, isLoggedIn, isAppLocked } = session;
  const pathname = usePathname();

  if (isLoading) return <Starting />;
  if (!isLoggedIn) return <Redirect href={APP_ROUTES.signIn} />;

  // Pages stay mounted but hidden while the app is locked, so that nothing typed is lost.
  const isCovered = isAppLocked && pathname !== APP_ROUTES.orgUnlock;
  return (
    <SiteProvider>
      <Portal.Host>
        <AppColumn>
          <View style={[styles.fill, isCovered && styles.hidden]}>
            <ProtectedStack />
            {allowedAreas(session).workspace ? <AIChatFAB /> : null}
          </View>
        </AppColumn>
      </Portal.Host>
    </SiteProvider>
  );
}

/** The onboarding and the workspace. Each is open only to the users who need it. */
function ProtectedStack() {
  const { colors } = useTheme();
  const areas = allowedAreas(useLocalAuth());
  // Keeps the chosen number format for the whole area.
  useAppSettings();
  useAreaGuards();
  useAfterSwitch();
  useFreshUser();
  useTappedNotification();
  useOutsidePages();

  return (
    <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: colors.background } }}>
      <Stack.Protected guard={areas.onboarding}>
        <Stack.Screen name="onboarding" />
      </Stack.Protected>
      <Stack.Protected guard={areas.workspace}>
        <Stack.Screen name="org" />
        <Stack.Screen name="employee" />
      </Stack.Protected>
    </Stack>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  hidden: { display: 'none' },
});
