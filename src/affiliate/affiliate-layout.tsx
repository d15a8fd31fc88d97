import { Stack } from 'expo-router';

export const AffiliateLayout = () => (
  <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: 'transparent' } }}>
    <Stack.Screen name="index" />
  </Stack>
);
