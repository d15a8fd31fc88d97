import { Stack } from 'expo-router';
import { StyleSheet } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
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
  const { colors } = useTheme();
  return (
    <SiteProvider>
      <SafeAreaView edges={['bottom']} style={[styles.fill, { backgroundColor: colors.background }]}>
        <AuthStack />
      </SafeAreaView>
    </SiteProvider>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
