import { Stack } from 'expo-router';
import { AboveNavigationBar } from '@/design/page/above-navigation-bar';
import { useTheme } from '@/design/theme/use-theme';
import { SiteProvider } from './workspace/site-provider';

function AuthStack() {
  const { colors } = useTheme();
  return (
    <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: colors.background } }}>
      <Stack.Screen name="sign-in" options={{ title: 'Sign in' }} />
      <Stack.Screen name="sign-up" options={{ title: 'Sign up' }} />
      <Stack.Screen name="reset-password" options={{ title: 'Reset Password' }} />
    </Stack>
  );
}

export function Layout() {
  return (
    <SiteProvider>
      <AboveNavigationBar>
        <AuthStack />
      </AboveNavigationBar>
    </SiteProvider>
  );
}
