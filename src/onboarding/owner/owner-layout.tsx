import { Stack } from 'expo-router';
import { useTheme } from '@/design/theme/use-theme';
import { OWNER_STEPS } from '../draft/onboarding-draft';
import { useOnboardingStore } from '../draft/onboarding-store';

/** Each step begins with the answers that the device keeps, so none is drawn before those are read. */
export function OwnerLayout() {
  const { colors } = useTheme();
  const { isReady } = useOnboardingStore();
  if (!isReady) return null;
  return (
    <Stack
      screenOptions={{
        headerShown: false,
        animation: 'slide_from_right',
        contentStyle: { backgroundColor: colors.background },
      }}
    >
      {OWNER_STEPS.map((step) => (
        <Stack.Screen key={step} name={step === 'owner' ? 'index' : step} />
      ))}
      <Stack.Screen name="organization" />
    </Stack>
  );
}
