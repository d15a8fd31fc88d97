import { Stack } from 'expo-router';
import { useOnboardingStore } from './draft/onboarding-store';

/** Pages that draw their own headers, on whatever lies beneath them. */
function PlainStack({ screens }: { screens: string[] }) {
  return (
    <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: 'transparent' } }}>
      {screens.map((name) => (
        <Stack.Screen key={name} name={name} />
      ))}
    </Stack>
  );
}

/** The pages of a set-up begin with the answers that the device keeps, so none is drawn before those are read. */
export function OnboardingLayout() {
  const { isReady } = useOnboardingStore();
  if (!isReady) return null;
  return <PlainStack screens={['index', 'owner', 'membership', 'affiliate', 'help', 'account', 'invitations']} />;
}

export const InvitationsLayout = () => <PlainStack screens={['index', 'review', 'welcome', 'profile']} />;
export const AffiliateOnboardingLayout = () => <PlainStack screens={['index', 'profile']} />;
