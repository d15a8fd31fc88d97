import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { Icon, Text } from 'react-native-paper';
import { useLocalAuth } from '@/core/session/auth-context';
import { PressableSurface } from '@/design/cards/pressable-surface';
import { useTheme } from '@/design/theme/use-theme';
import type { SignupIntent } from '@/records/user';
import { firstHrefForIntent } from './draft/onboarding-draft';
import { useOnboardingStore } from './draft/onboarding-store';
import { SetupPage } from './setup-page';
import { useReturnToAffiliateAccount } from './use-return-to-affiliate-account';

type PathCardProps = { icon: string; question: string; answer: string; description: string; onPress: () => void };

function PathCard({ icon, question, answer, description, onPress }: PathCardProps) {
  const { colors } = useTheme();
  return (
    <PressableSurface onPress={onPress}>
      <View style={styles.card}>
        <View style={[styles.icon, { backgroundColor: colors.primaryContainer }]}>
          <Icon source={icon} size={28} color={colors.primary} />
        </View>
        <View style={styles.texts}>
          <Text variant="titleMedium" style={styles.bold}>
            {question}
          </Text>
          <Text variant="titleSmall" style={{ color: colors.primary }}>
            {answer}
          </Text>
          <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
            {description}
          </Text>
        </View>
        <Icon source="chevron-right" size={24} color={colors.onSurfaceVariant} />
      </View>
    </PressableSurface>
  );
}

/** Asks new users whether to create a business, to join one, or to become an affiliate. */
export function OnboardingPage() {
  const router = useRouter();
  const { colors } = useTheme();
  const { setSignupIntent } = useLocalAuth();
  const { setIntent } = useOnboardingStore();
  const { isActivatedAffiliate, returnToAffiliateAccount } = useReturnToAffiliateAccount();

  const choose = (intent: SignupIntent) => {
    if (intent === 'affiliate' && returnToAffiliateAccount()) return;
    setIntent(intent);
    if (intent !== 'affiliate') setSignupIntent(intent);
    router.replace(firstHrefForIntent(intent));
  };

  return (
    <SetupPage
      title="Welcome"
      noBack
      variant="chooser"
      heading={'How would you like to get\nstarted?'}
      intro="Choose your preferred onboarding path."
      footer={
        <PressableSurface gap={2} onPress={() => choose('affiliate')}>
          <Text variant="bodyMedium" style={styles.centred}>
            {isActivatedAffiliate ? 'You already have an affiliate account' : 'Looking to earn with Kelvaro?'}
          </Text>
          <Text variant="titleSmall" style={[styles.centred, { color: colors.primary }]}>
            {isActivatedAffiliate ? 'Go to my affiliate account' : 'Learn more about our affiliate program.'}
          </Text>
        </PressableSurface>
      }
    >
      <PathCard
        icon="office-building"
        question="Business Owner?"
        answer="Create organization"
        description="Set up and manage your own business and team."
        onPress={() => choose('owner')}
      />
      <PathCard
        icon="account"
        question="Invited User?"
        answer="Join organization"
        description="Join an existing organization as a member."
        onPress={() => choose('join')}
      />
    </SetupPage>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  icon: { width: 56, height: 56, borderRadius: 16, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, gap: 2 },
  bold: { fontWeight: '700' },
  centred: { textAlign: 'center' },
});
