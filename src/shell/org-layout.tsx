import { Stack, usePathname, useRouter } from 'expo-router';
import { useIsFocused } from 'expo-router/react-navigation';
import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { shouldRedirectAffiliateOnly } from '@/core/routes/affiliate-accounts';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { useTheme } from '@/design/theme/use-theme';

export function OrgLayout() {
  const router = useRouter();
  const pathname = usePathname();
  const { hasOrganization, signupIntent, user, isAppLocked } = useLocalAuth();
  const { colors } = useTheme();

  // An effect, since a `Redirect` in place of the stack would repeat for ever if its page is already open.
  const isAstray =
    useIsFocused() && !isAppLocked && shouldRedirectAffiliateOnly({ pathname, hasOrganization, signupIntent, user });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the next page may be as wrong as this one
  useEffect(() => {
    if (isAstray) router.replace(APP_ROUTES.orgAffiliate);
  }, [isAstray, pathname, router]);

  // On a phone, the unlock page takes a moment to open above the others.
  const contentStyle = { backgroundColor: colors.background };
  return (
    <Stack screenOptions={{ headerShown: false, contentStyle: isAppLocked ? styles.hidden : contentStyle }}>
      <Stack.Screen name="(tabs)" />
      <Stack.Screen name="affiliate" />
      <Stack.Screen name="manager/profile" />
      <Stack.Screen name="cart" options={{ presentation: 'formSheet' }} />
      <Stack.Screen name="app-settings" options={{ presentation: 'formSheet' }} />
      <Stack.Screen name="notifications" options={{ presentation: 'formSheet' }} />
      <Stack.Screen name="theme-preview" options={{ presentation: 'formSheet' }} />
      <Stack.Screen name="unlock" options={{ presentation: 'modal', gestureEnabled: false, contentStyle }} />
    </Stack>
  );
}

const styles = StyleSheet.create({ hidden: { opacity: 0 } });
