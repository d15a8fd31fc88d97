import { useLocalSearchParams } from 'expo-router';
import { Text } from 'react-native-paper';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { ListRow } from '@/design/lists/list-row';
import { ListSection } from '@/design/lists/list-section';
import { useTheme } from '@/design/theme/use-theme';
import { chatWithSupport, writeToSupport } from '@/support/contact';
import type { OnboardingMenuVariant } from '../draft/onboarding-draft';
import { SetupPage } from '../setup-page';
import { ONBOARDING_HELP_COPY } from './help-copy';

type OnboardingHelpPageProps = { variant?: OnboardingMenuVariant; noBack?: boolean };

function OnboardingHelpPage({ variant = 'membership', noBack }: OnboardingHelpPageProps) {
  const { colors } = useTheme();
  const { title, body, whatsapp, questions } = ONBOARDING_HELP_COPY[variant === 'chooser' ? 'owner' : variant];

  return (
    <SetupPage title="Help" noBack={noBack} variant={variant}>
      <AppSurface gap={12}>
        <Text variant="titleMedium" role="heading">
          {title}
        </Text>
        <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
          {body}
        </Text>
        <AppButton mode="outlined" icon="email-outline" onPress={() => void writeToSupport()}>
          Email Support
        </AppButton>
        <AppButton mode="outlined" icon="whatsapp" variant="success" onPress={() => void chatWithSupport(whatsapp)}>
          WhatsApp Support
        </AppButton>
      </AppSurface>
      <ListSection title="COMMON QUESTIONS">
        {questions.map((question, index) => (
          <ListRow key={question.title} {...question} last={index === questions.length - 1} />
        ))}
      </ListSection>
    </SetupPage>
  );
}

const VARIANTS: OnboardingMenuVariant[] = ['affiliate', 'membership', 'owner', 'chooser'];

export function OnboardingHelpScreen() {
  const { variant } = useLocalSearchParams<{ variant?: string }>();
  return <OnboardingHelpPage variant={VARIANTS.find((known) => known === variant) ?? 'owner'} />;
}

export const MembershipHelpScreen = () => <OnboardingHelpPage variant="membership" noBack />;
