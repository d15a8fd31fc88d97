import { Stack } from 'expo-router';
import { useTheme } from '@/design/theme/use-theme';
import { OWNER_STEPS } from '../draft/onboarding-draft';
import { useOnboardingStore } from '../draft/onboarding-store';

/** The steps of the owner's set-up. They wait until the stored answers are loaded. */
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
