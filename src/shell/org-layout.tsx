import { Redirect, Stack, usePathname } from 'expo-router';
import { shouldRedirectAffiliateOnly } from '@/core/routes/affiliate-accounts';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { useTheme } from '@/design/theme/use-theme';

export function OrgLayout() {
  const pathname = usePathname();
  const { hasOrganization, signupIntent, user, isAppLocked } = useLocalAuth();
  const { colors } = useTheme();

  if (!isAppLocked && shouldRedirectAffiliateOnly({ pathname, hasOrganization, signupIntent, user })) {
    return <Redirect href={APP_ROUTES.orgAffiliate} />;
  }
  return (
    <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: colors.background } }}>
      <Stack.Screen name="(tabs)" />
      <Stack.Screen name="affiliate" />
      <Stack.Screen name="manager/profile" />
      <Stack.Screen name="app-settings" options={{ presentation: 'formSheet' }} />
      <Stack.Screen name="theme-preview" options={{ presentation: 'formSheet' }} />
      <Stack.Screen name="unlock" options={{ presentation: 'modal', gestureEnabled: false }} />
    </Stack>
  );
}
