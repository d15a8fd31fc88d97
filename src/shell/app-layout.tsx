import { Stack } from 'expo-router';
import { StatusBar } from 'expo-status-bar';
import { StyleSheet, View } from 'react-native';
import { BelowStatusBar } from '@/design/page/below-status-bar';
import { useTheme } from '@/design/theme/use-theme';

function AppStack() {
  const { colors } = useTheme();
  return (
    <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: colors.background } }}>
      <Stack.Screen name="index" />
      <Stack.Screen name="welcome" />
      <Stack.Screen name="refer/[code]" />
      <Stack.Screen name="r/[token]" />
      <Stack.Screen name="(auth)" />
      <Stack.Screen name="(root)" />
    </Stack>
  );
}

/** All pages: the first one, those that need no sign-in, and the signed-in area (`signed-in-area`). */
export function AppLayout() {
  return (
    <View style={styles.fill}>
      <StatusBar style="light" />
      <BelowStatusBar>
        <AppStack />
      </BelowStatusBar>
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
