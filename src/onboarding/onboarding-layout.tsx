import { Stack } from 'expo-router';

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

export const OnboardingLayout = () => (
  <PlainStack screens={['index', 'owner', 'membership', 'affiliate', 'help', 'account', 'invitations']} />
);
export const InvitationsLayout = () => <PlainStack screens={['index', 'review', 'welcome', 'profile']} />;
export const AffiliateOnboardingLayout = () => <PlainStack screens={['index', 'profile']} />;
