import { Stack } from 'expo-router';
import { useTheme } from '@/design/theme/use-theme';
import { AreaStack } from '@/pages/area-stack';
import { StoreProvider } from './form/product-draft';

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

/** The form of a product, then the page of its variants. */
export const ProductFormLayout = () => (
  <StoreProvider>
    <AreaStack />
  </StoreProvider>
);
