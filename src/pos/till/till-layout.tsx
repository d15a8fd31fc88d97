import { Stack } from 'expo-router';
import { useTheme } from '@/design/theme/use-theme';

/** A link to a variant has the list behind it. */
export const unstable_settings = { initialRouteName: 'index' };

export function TillLayout() {
  const { colors } = useTheme();
  return (
    <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: colors.background } }}>
      <Stack.Screen name="index" options={{ title: 'Products' }} />
      {/* The name is older than the page: it takes the id of a variant. */}
      <Stack.Screen name="[productId]" options={{ title: 'Variant Detail', presentation: 'formSheet' }} />
    </Stack>
  );
}
