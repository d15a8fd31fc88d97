import { useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { reportFailure } from '@/core/alerts/report-failure';
import { capitalizeStr } from '@/core/formats/text';
import { resolveUserRole } from '@/core/permissions/roles';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSingleAction } from '@/core/use-single-action';
import { CheckRow } from '@/design/buttons/check-box';
import { AppSurface } from '@/design/cards/surface';
import { useTheme } from '@/design/theme/use-theme';
import { Loading } from '@/pages/instead-of-data';
import { FinalStepPicture } from '../pictures/final-step';
import { MainButton, SetupPage } from '../setup-page';
import { finishSetUpStep, isSetUpComplete, useMemberSetUp } from './member-set-up';
import { SetUpLater } from './other-businesses';

const POLICIES = [
  'Treat customers and teammates with respect.',
  'Use the store systems only for the work you are given.',
  'Protect customer and business data.',
  'Report issues to your manager promptly.',
];

/** The first step of a new member's set-up: the store's policies. */
export function OnboardingWelcomeScreen() {
  const router = useRouter();
  const { colors } = useTheme();
  const { user, refetchUser } = useLocalAuth();
  const { status, isLoading } = useMemberSetUp();
  const [hasConsent, setHasConsent] = useState(false);

  const isComplete = isSetUpComplete(status);
  const hasAccepted = Boolean(status?.policies_accepted_at);

  const [goOn, isBusy] = useSingleAction(async () => {
    if (isComplete) {
      const user = await refetchUser().catch(() => null);
      if (user) router.replace(APP_ROUTES.appIndex);
      return;
    }
    try {
      if (!hasAccepted) await finishSetUpStep({ action: 'accept_policies' });
      router.replace(APP_ROUTES.membershipProfileComplete);
    } catch (error) {
      reportFailure(error, 'Unable to continue onboarding.', 'Onboarding');
    }
  });

  if (isLoading) {
    return (
      <SetupPage title="Member setup" variant="membership">
        <Loading />
      </SetupPage>
    );
  }

  const organization = status?.organization_name || user?.current_org?.name || 'your organization';
  const role = capitalizeStr(status?.role || resolveUserRole(user) || 'member');
  const canGoOn = isComplete || hasAccepted || hasConsent;

  return (
    <SetupPage
      title="Member setup"
      variant="membership"
      picture={<FinalStepPicture width={100} height={100} />}
      heading={`Welcome to\n${organization}`}
      intro={`You joined as ${role}. Confirm the policies, then complete your profile before entering the workspace.`}
      footer={
        <>
          {hasAccepted ? (
            <Text variant="bodyMedium">Policies already accepted.</Text>
          ) : (
            <CheckRow label="I have read and accept these policies" checked={hasConsent} onChange={setHasConsent} />
          )}
          <MainButton
            label={isComplete ? 'Continue to dashboard' : 'Complete profile'}
            loading={isBusy}
            disabled={!canGoOn}
            onPress={goOn}
          />
        </>
      }
    >
      <AppSurface gap={8}>
        <Text variant="titleMedium" role="heading">
          Store policies
        </Text>
        {POLICIES.map((policy) => (
          <View key={policy} style={styles.policy}>
            <Text variant="bodyMedium" style={{ color: colors.primary }}>
              •
            </Text>
            <Text variant="bodyMedium" style={styles.text}>
              {policy}
            </Text>
          </View>
        ))}
      </AppSurface>
      <SetUpLater />
    </SetupPage>
  );
}

const styles = StyleSheet.create({
  policy: { flexDirection: 'row', gap: 8 },
  text: { flex: 1 },
});
