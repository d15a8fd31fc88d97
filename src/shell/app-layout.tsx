import { Stack } from 'expo-router';
import { StatusBar } from 'expo-status-bar';
import { StyleSheet, View } from 'react-native';
import { SafeAreaInsetsContext, useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTheme } from '@/design/theme/use-theme';

function AppStack() {
  const { colors } = useTheme();
  return (
    <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: colors.background } }}>
      <Stack.Screen name="index" />
      <Stack.Screen name="welcome" />
      <Stack.Screen name="refer/[code]" />
      <Stack.Screen name="(auth)" />
      <Stack.Screen name="(root)" />
    </Stack>
  );
}

/**
 * Colours the strip behind the status bar, since an edge-to-edge window ignores a background of the bar itself.
 * The screens begin below it and have no inset of their own to keep at the top.
 */
export function AppLayout() {
  const insets = useSafeAreaInsets();
  const { dark, colors } = useTheme();
  return (
    <View style={styles.fill}>
      <StatusBar style="light" />
      <View style={{ height: insets.top, backgroundColor: dark ? colors.primaryContainer : colors.primary }} />
      <SafeAreaInsetsContext.Provider value={{ ...insets, top: 0 }}>
        <AppStack />
      </SafeAreaInsetsContext.Provider>
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
