import { Stack } from 'expo-router';
import { useTheme } from '@/design/theme/use-theme';
import { OWNER_STEPS } from '../draft/onboarding-draft';

export function OwnerLayout() {
  const { colors } = useTheme();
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
    </Stack>
  );
}
