import { Redirect, usePathname } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { Portal } from 'react-native-paper';
import { AIChatFAB } from '@/ai/ai-chat-fab';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { allowedAreas } from '@/core/routes/route-rules';
import { useLocalAuth } from '@/core/session/auth-context';
import { AppColumn } from '@/design/page/above-navigation-bar';
import { ProtectedStack } from './protected-stack';
import { Starting } from './starting';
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

const styles = StyleSheet.create({
  fill: { flex: 1 },
  hidden: { display: 'none' },
});
