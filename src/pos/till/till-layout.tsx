import { Stack } from 'expo-router';
import { useTheme } from '@/design/theme/use-theme';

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
