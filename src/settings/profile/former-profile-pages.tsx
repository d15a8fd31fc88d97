import { Redirect, Stack } from 'expo-router';
import { APP_ROUTES } from '@/core/routes/app-routes';

/** Addresses that links from elsewhere still use. The profile has moved to a tab of the workspace. */
export function FormerProfileLayout() {
  return (
    <Stack screenOptions={{ headerShown: false }}>
      <Stack.Screen name="index" options={{ title: 'My Profile' }} />
      <Stack.Screen name="edit" options={{ title: 'Edit Profile' }} />
    </Stack>
  );
}

export const ProfileScreen = () => <Redirect href={APP_ROUTES.orgProfile} />;
export const ProfileEditScreen = ProfileScreen;
