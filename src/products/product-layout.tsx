import { Stack } from 'expo-router';
import { useTheme } from '@/design/theme/use-theme';

export function ProductLayout() {
  const { colors } = useTheme();
  return (
    <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: colors.background } }}>
      <Stack.Screen name="[productId]" options={{ presentation: 'formSheet' }} />
      <Stack.Screen name="variant" options={{ presentation: 'formSheet' }} />
      <Stack.Screen name="form" />
      <Stack.Screen name="import" />
    </Stack>
  );
}
